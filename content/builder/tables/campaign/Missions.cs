/*
 * Builds the map regions from the campaign and mission tables and decides which mission leads to
 * which. Build makes one region per group of campaigns and joins neighbouring campaigns at the
 * end. Campaign takes the rows that MapPlan has sorted into story, sides and places, chains the
 * story and hangs the rest onto it. Every mission made here passes through Mission, which also
 * creates its entry in game.Server.MissionTerms; StoryMission and Campaign then fill in more of
 * that entry, so they depend on this order.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds the campaigns with their missions, and the order in which these open.</summary>
static class Missions
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // MapPlan picks missions by the id of their campaign, so a row with an unknown group would
        // be left out without a word.
        foreach (var row in tables["missions"].Where(x => !tables["campaigns"].Exists(y => y.Id == x.Group)))
            row.Complain($"\"{row.Group}\" is not in campaigns.txt.");

        foreach (var region in tables.ById("campaigns").Values.GroupBy(x => x.Group))
        {
            var campaigns = region.Select((row, i) => Campaign(row, i + 1, tables, game)).ToList();
            game.Config.MapRegions.Add(
                new()
                {
                    Id = region.Key,
                    Name = region.First().Key(region.Key + ".name"),
                    Description = region.First().Key(region.Key + ".text"),
                    Requirements = [],
                    Campaign = campaigns,
                }
            );
            // Each campaign is paired with its successor, so the last one has no link onwards. The
            // pattern rejects a successor that is coming soon or has no missions, and otherwise
            // takes its first mission.
            foreach (var (campaign, next) in campaigns.Zip(campaigns.Skip(1)))
                if (next is { ComingSoon: false, MissionInfos: [var first, ..] })
                    campaign.MissionInfos.Find(x => x.IsLastMission)?.NextMissions.Insert(0, first.Id);
        }
    }

    static BattleCampaignClientView Campaign(Row campaign, int order, TableFolder tables, GameTables game)
    {
        // Rows with an empty "after" are the story, and the others are side missions. On a map
        // without a story, the list of missions below starts empty and no mission is marked as the
        // last.
        var map = new MapPlan(campaign, tables);
        bool isEvent = tables["events"].Exists(shown => shown.Text("region") == campaign.Group);
        var missions = map.Story.Select(row => StoryMission(row, campaign.Id, isEvent, game)).ToList();
        // The next story mission is added before any branch, so it comes first among the links of
        // its predecessor.
        foreach (var (mission, next) in missions.Zip(missions.Skip(1)))
            mission.NextMissions.Add(next.Id);
        // While the list holds only the story, its last entry is the end of the story. After the
        // branches are added, this would no longer be true.
        if (missions.LastOrDefault() is { } last)
        {
            last.IsLastMission = true;
            int stage = campaign.Number("stage");
            game.Server.MissionTerms[last.Id].Stage = stage;
            // The client's condition for a stage is the id of the campaign's last story mission. A
            // stage of 0 has no such row.
            if (stage > 0)
                game.Show("StagesConfig", "Stages", new { Id = stage, Conditions = new[] { new { Value = last.Id } } });
        }

        // Sides go before places, and each is appended at once, so a later row can name an earlier
        // one in "after".
        foreach (var row in map.Sides)
            Branch(row, [StoryMission(row, campaign.Id, isEvent, game)]);
        foreach (var place in map.Places)
            Branch(place, Expeditions.Build(place, campaign.Id, tables, game));
        game.Show("CampaignsConfig", "Campaigns", map.Look());
        // The missions are listed as story, sides, places. Build relies on this when it takes the
        // first one as the entrance to the campaign.
        return new()
        {
            Id = campaign.Id,
            SortOrder = order,
            ComingSoon = campaign.Yes("coming soon"),
            MissionInfos = missions,
        };

        // The missions of an expedition after its first get no link here. If the row's predecessor
        // is not in the list yet, the branch is added without a link.
        void Branch(Row row, List<MissionDTO> branch)
        {
            var before = missions.Find(x => x.Id == row.Reference("after", "missions"));
            if (branch is [var first, ..])
                before?.NextMissions.Add(first.Id);
            missions.AddRange(branch);
        }
    }

    static MissionDTO StoryMission(Row row, string campaign, bool isEvent, GameTables game)
    {
        // The row is passed twice, because a story mission has its name and place in the same row
        // as its battle. An expedition passes two different rows.
        var mission = Mission(row.Id, row, row, campaign, row.Number("food"), game);
        var terms = game.Server.MissionTerms[row.Id];
        terms.OpensAfter = row.Seconds("in");
        terms.ReopensAfter = row.Seconds("again");
        string boss = row.Text("boss");
        // An unknown word is reported but does not stop the build, and it is treated like "yes"
        // below.
        if (boss is not (null or "yes" or "once"))
            row.Complain($"\"{boss}\" in the column \"boss\" should be yes, once or nothing.");
        // The first case that fits wins. A mission that reopens is therefore never typed as an
        // event or a boss, whatever its region and "boss" say.
        if (terms.ReopensAfter > 0)
        {
            mission.Type = "DAILY_SIDE";
            mission.MissionType = MissionTypes.DAILY_SIDE;
        }
        else if (isEvent)
        {
            mission.Type = "EVENT";
            mission.MissionType = boss != null ? MissionTypes.EVENT_MISSION_BOSS : MissionTypes.EVENT_MISSION;
        }
        else
        {
            mission.Type = "PVE";
            mission.MissionType = boss != null ? MissionTypes.PVE_BOSS : MissionTypes.PVE;
        }
        // A mission that reopens after a time cannot be replayed before it, with or without a
        // boss.
        mission.ReplayIsNotAllowed = boss == "once" || terms.ReopensAfter > 0;
        return mission;
    }

    /// <param name="place">The row with the name, the picture and the map position of the mission.</param>
    public static MissionDTO Mission(string id, Row row, Row place, string campaign, int food, GameTables game)
    {
        // Without food the list stays empty, so the auto battle price is the ticket alone. With 8
        // food it is 8 food and 1 ticket, and the prices without a ticket are 8 food.
        List<ShortItemDto> price = food == 0 ? [] : [Coins("food", food)];
        var mission = new MissionDTO
        {
            Id = id,
            Name = place.NameKey,
            Description = row.TextKey,
            ImageBanner = "banner_" + place.Id,
            Position = MapPlan.Marker(place),
            Price = price,
            PossibleItems = Loot(row, game),
            DeckSizeUnit = row.Number("heroes", 3),
            // Players with premium need no ticket, and neither do heroes who are far stronger than their enemies.
            AutoBattlePrice = [.. price, Coins("ticket", 1)],
            AutoBattlePricePremium = price,
            AutoBattleBluePrice = price,
            AutoBattleBluePricePremium = price,
        };
        // This replaces the whole entry for the id, so anything written to it earlier would be
        // lost. Callers add their terms afterwards.
        game.Server.MissionTerms[id] = new() { HeroExperience = row.Number("learn") };
        LineUps.Fill(mission, row, campaign, game);
        return mission;
    }

    static ShortItemDto Coins(string id, int count) => ItemType.COIN.Of(id, count);

    /// <summary>Returns the possible loot. Gear has a fixed rarity, because the client can only show that.</summary>
    public static List<ChanceShortItemDto> Loot(Row row, GameTables game)
    {
        var loot = row.Chances("gives");
        // The filter tests each item just before the loop body changes it, so the new type does
        // not disturb the loop.
        foreach (var item in loot.Select(x => x.Item).Where(x => x.Type == ItemType.BASE_ITEM))
        {
            // The first artifact whose BID equals the old id supplies the new one. The search ends
            // before the id is assigned, so it still compares with the old id. If nothing matches,
            // the id is null.
            item.Type = ItemType.ITEM;
            item.Id = game.Config.ItemArtifacts.Find(x => x.BID == item.Id)?.ID;
        }
        return loot;
    }
}
