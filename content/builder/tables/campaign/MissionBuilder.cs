/*
 * Turns the campaign and mission tables into map regions, and records on each mission which ones
 * follow it. Build creates the campaigns of a region first and then links the end of each to the
 * start of the next. Within a campaign, the story is chained before side missions and expeditions
 * are attached to it. CreateMission makes the part that all missions share, also for
 * ExpeditionBuilder, and CreateStoryMission adds type and timing. What the server needs goes to
 * game.Server.MissionTerms under the mission's id, so CreateMission has to run before anything
 * reads or extends that entry.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Builds the campaigns with their missions, and the order in which these open.</summary>
static class MissionBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        // The loop below starts from the campaigns and not from the missions, so a wrong group is
        // looked for here.
        foreach (var row in tables["missions"].Where(x => !tables["campaigns"].Exists(y => y.Id == x.Group)))
            row.ReportError($"\"{row.Group}\" is not in campaigns.txt.");

        foreach (var region in tables.GetRowsById("campaigns").Values.GroupBy(x => x.Group))
        {
            // The sort order starts again from 1 in each region.
            var campaigns = region.Select((row, i) => CreateCampaign(row, i + 1, tables, game)).ToList();
            game.Config.MapRegions.Add(
                new()
                {
                    Id = region.Key,
                    Name = region.First().RequireText(region.Key + ".name"),
                    Description = region.First().RequireText(region.Key + ".text"),
                    Requirements = [],
                    Campaign = campaigns,
                }
            );

            // Campaigns A, B and C give the pairs A-B and B-C, and a single campaign gives none.
            // This has to wait until the whole region is built, because a link needs the first
            // mission of the next campaign.
            foreach (var (campaign, next) in campaigns.Zip(campaigns.Skip(1)))
            {
                // A skipped campaign is not bridged: if B is coming soon, A gets no link to C, but
                // B still does. The check for an empty list also protects the index below.
                if (next.ComingSoon || next.MissionInfos.Count == 0)
                    continue;
                // After a victory, the client offers the first of the next missions. The story precedes side missions.
                var lastMission = campaign.MissionInfos.Find(x => x.IsLastMission);
                // A campaign without story missions has no last mission, and then nothing is
                // linked.
                lastMission?.NextMissions.Insert(0, next.MissionInfos[0].Id);
            }
        }
    }

    static BattleCampaignClientView CreateCampaign(SourceRow campaign, int order, SourceTables tables, GameTables game)
    {
        var map = new CampaignMap(campaign, tables);
        // The group of a campaign is its region, so one row in the events table makes all
        // campaigns of that region events.
        bool isEvent = tables["events"].Exists(shown => shown.GetText("region") == campaign.Group);
        var missions = map.StoryMissions.Select(row => CreateStoryMission(row, campaign.Id, isEvent, game)).ToList();
        // Missions 1, 2 and 3 get the links 1-2 and 2-3. At this point the list holds the story
        // alone, so side missions and expeditions stay out of the chain.
        foreach (var (mission, next) in missions.Zip(missions.Skip(1)))
            mission.NextMissions.Add(next.Id);

        // The end of the story must be marked before the branches are appended, or the last branch
        // would be taken for it.
        if (missions.LastOrDefault() is { } last)
        {
            last.IsLastMission = true;
            // Stage 0 is stored for the server, but the client gets no row for it.
            int stage = campaign.GetInt("stage");
            game.Server.MissionTerms[last.Id].Stage = stage;
            if (stage > 0)
                game.AddClientRow(
                    "StagesConfig",
                    "Stages",
                    new { Id = stage, Conditions = new[] { new { Value = last.Id } } }
                );
        }

        // Side missions join the list one by one, so one of them can follow another that was added
        // before it. Expeditions come last and can follow either kind.
        foreach (var row in map.SideMissions)
            AddToBranch(row, [CreateStoryMission(row, campaign.Id, isEvent, game)]);
        foreach (var place in map.Expeditions)
            AddToBranch(place, ExpeditionBuilder.Build(place, campaign.Id, tables, game));

        game.AddClientRow("CampaignsConfig", "Campaigns", map.CreateConfig());
        return new()
        {
            Id = campaign.Id,
            SortOrder = order,
            ComingSoon = campaign.GetBool("coming soon"),
            MissionInfos = missions,
        };

        // Only the first mission of a branch is linked to the one it comes after, but all of them
        // join the campaign. An expedition that could not be built is an empty branch and changes
        // nothing.
        void AddToBranch(SourceRow row, List<MissionDTO> branch)
        {
            var previousMission = missions.Find(x => x.Id == row.GetReference("after", "missions"));
            if (branch is [var first, ..])
                previousMission?.NextMissions.Add(first.Id);
            missions.AddRange(branch);
        }
    }

    static MissionDTO CreateStoryMission(SourceRow row, string campaign, bool isEvent, GameTables game)
    {
        var mission = CreateMission(row.Id, row, place: row, campaign, row.GetInt("food"), game);
        // CreateMission has just made this entry, and the lines below complete it in place.
        var terms = game.Server.MissionTerms[row.Id];
        terms.OpensAfter = row.GetSeconds("in");
        terms.ReopensAfter = row.GetSeconds("again");

        string boss = row.GetText("boss");
        // A wrong value is only reported. The mission is still built, and below any value but null
        // counts as a boss.
        if (boss is not (null or "yes" or "once"))
            row.ReportError($"\"{boss}\" in the column \"boss\" should be yes, once or empty.");

        // Reopening takes precedence over the event and the boss: a boss with a time in "again"
        // becomes DAILY_SIDE even in an event region.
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
        // With nothing in "again", a boss marked "yes" can be replayed and one marked "once"
        // cannot.
        mission.ReplayIsNotAllowed = boss == "once" || terms.ReopensAfter > 0;
        return mission;
    }

    /// <param name="place">The row with the name, the picture and the map position of the mission.</param>
    public static MissionDTO CreateMission(
        string id,
        SourceRow row,
        SourceRow place,
        string campaign,
        int food,
        GameTables game
    )
    {
        // A free mission has an empty price and not one of 0 food. With 5 food, the price is 5
        // food, and an auto battle without premium costs 5 food and 1 ticket.
        List<ShortItemDto> price = food == 0 ? [] : [CreateCoins("food", food)];
        var mission = new MissionDTO
        {
            Id = id,
            Name = place.NameKey,
            Description = row.DescriptionKey,
            ImageBanner = "banner_" + place.Id,
            Position = CampaignMap.GetMarkerPosition(place),
            Price = price,
            PossibleItems = GetLoot(row, game),
            DeckSizeUnit = row.GetInt("heroes", 3),
            // Players with premium need no ticket, and neither do heroes who are far stronger than their enemies.
            AutoBattlePrice = [.. price, CreateCoins("ticket", 1)],
            AutoBattlePricePremium = price,
            AutoBattleBluePrice = price,
            AutoBattleBluePricePremium = price,
        };
        // The other terms are left to the callers: CreateStoryMission sets the times, and
        // CreateCampaign the stage of the last mission.
        game.Server.MissionTerms[id] = new() { HeroExperience = row.GetInt("learn") };
        EnemyBuilder.AddEnemies(mission, row, campaign, game);
        return mission;
    }

    static ShortItemDto CreateCoins(string id, int count) => ItemType.COIN.Of(id, count);

    /// <summary>Returns the possible loot. Gear has its lowest rarity: the client can only show a fixed one.</summary>
    public static List<ChanceShortItemDto> GetLoot(SourceRow row, GameTables game)
    {
        var loot = row.GetDropChances("gives");
        // The items are changed in place, so the list returned below already contains the new
        // types and ids. Loot of other types passes through as it is.
        foreach (var item in loot.Select(x => x.Item).Where(x => x.Type == ItemType.BASE_ITEM))
        {
            // The rarities of an item are listed from the lowest to the highest.
            var lowestRarity = game.Config.ItemArtifacts.Find(x => x.BID == item.Id);
            // The search above needs the base id, so the id may only be replaced after it. Without
            // a match, the id becomes null.
            item.Type = ItemType.ITEM;
            item.Id = lowestRarity?.ID;
        }
        return loot;
    }
}
