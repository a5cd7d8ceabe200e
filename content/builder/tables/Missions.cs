/*
 * Turns the campaign and mission tables into map regions, missions, enemy line-ups and grind
 * progressions for the client config and the server. Build joins the tables by group: a mission
 * row's group is the id of the campaign or grind place it belongs to. Mission builds one record
 * and, through Enemies, the rounds from which its power is worked out. Monsters, heroes and item
 * artifacts must already be in the game tables, since names are looked up there. Bad cells are
 * reported on their row and building goes on.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Campaigns with their missions, and the battles that can be fought again for materials.</summary>
static class Missions
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var regions = tables["campaigns"].GroupBy(x => x.Group);
        var missions = tables["missions", "grinds"].ToLookup(x => x.Group);
        // An unknown group is reported once, on its first row, however many missions it holds.
        foreach (var group in missions.Where(x => !tables["campaigns", "grind-places"].Exists(y => y.Id == x.Key)))
            group.First().Complain($"\"{group.Key}\" is not in campaigns.txt or grind-places.txt.");
        foreach (var region in regions)
        {
            // A region is only a group name without a row of its own, so a missing text is
            // reported on the region's first campaign.
            var template = new MapRegionDto
            {
                Id = region.Key, Name = region.First().Key(region.Key + ".name"),
                Description = region.First().Key(region.Key + ".text"), Requirements = [], Campaign = []
            };
            game.Config.MapRegions.Add(template);
            foreach (var campaign in region)
            {
                // References drops unknown places after reporting them, and a place without
                // missions adds nothing.
                var grinds = campaign.References("grinds", "grind-places").SelectMany(x => missions[x])
                    .Select(x => Mission(x, MissionTypes.GRIND, game)).ToList();
                var story = missions[campaign.Id].ToList();
                // Story missions must come before the grinds, because the linking below takes the
                // first story.Count entries.
                template.Campaign.Add(new()
                {
                    Id = campaign.Id,
                    SortOrder = campaign.Number("order"),
                    MissionInfos = [.. story.Select(x => Mission(x, x.Yes("boss") ? MissionTypes.PVE_BOSS : MissionTypes.PVE, game)), .. grinds],
                });
                // Pairs each story mission with the row after it: a, b, c give (a, b), (b, c), (c,
                // null), and the null marks the last. Grinds are cut off by Take and stay
                // unlinked. Without story missions the loop does nothing.
                foreach (var (mission, next) in template.Campaign[^1].MissionInfos.Take(story.Count).Zip(story.Skip(1).Append(null)))
                {
                    if (next != null) mission.NextMissions = [next.Id];
                    else mission.IsLastMission = true;
                }
                game.Show("CampaignsConfig", "Campaigns",
                    new { VisualId = campaign.Id, Name = campaign.NameKey, Description = campaign.TextKey, MapBackgroundColor = campaign.Text("ground") });
            }
        }

        foreach (var place in tables["grind-places"])
        {
            // The order of the rows in the table is the order of the steps.
            game.Config.GrindBattleProgressions[place.Id] = [.. missions[place.Id].Select((row, i) => Step(row, i, place))];
            // One offer for each resource, all at the full price in "or buy for". The amounts in
            // "gives" play no part here.
            foreach (var resource in place.Amounts("gives"))
                game.Config.GrindBuyResources.Add(new() { ResourceId = resource.Id, TemplateId = place.Id, Price = place.Amounts("or buy for") });
        }
    }

    static MissionDTO Mission(Row row, string type, GameTables game)
    {
        // Rounds are separated by "/", so "toadstool:3/king_morel!" makes two. An empty cell still
        // splits into one empty round, which Max below needs, as it throws on an empty list; the
        // power is then 0.
        var rounds = row.Text("enemies", "").Split('/').Select(round => Enemies(row, round, game)).ToList();
        game.Server.Enemies[row.Id] = rounds;

        // A mission is as hard as its hardest round.
        var power = rounds.Max(round => round.Sum(enemy => Power(enemy, game)));
        var food = row.Number("food");
        // No food means an empty price list, not a price of 0.
        List<ShortItemDto> price = food == 0 ? [] : [new() { Type = ItemType.COIN, Id = "food", Value = food }];
        return new()
        {
            Id = row.Id, Name = row.NameKey, Description = row.TextKey, Type = type == MissionTypes.GRIND ? "GRIND" : "PVE", MissionType = type,
            Position = row.Point("at"),
            Price = price, AutoBattlePrice = price, AutoBattlePricePremium = price, AutoBattleBluePrice = price, AutoBattleBluePricePremium = price,
            MinRatingForAutoBattle = power, BlueRatingForAutoBattle = power * 2, Power = power, MinTutorialPower = power / 2,
            PossibleItems = Loot(row, game), NumberOfRounds = rounds.Count, DeckSizeUnit = row.Number("heroes", 3),
        };
    }

    /// <summary>What is won is a piece of one rarity; the client has no way to show a drop of any.</summary>
    static List<ChanceShortItemDto> Loot(Row row, GameTables game)
    {
        var loot = row.Chances("gives");
        // Replaces the base item by the first artifact whose BID matches, or by a null Id if there
        // is none. The right side is evaluated before the assignment, so the search still sees the
        // old Id. The items are changed in place, so loot itself holds the result.
        foreach (var item in loot.Select(x => x.Item).Where(x => x.Type == ItemType.BASE_ITEM))
            (item.Type, item.Id) = (ItemType.ITEM, game.Config.ItemArtifacts.Find(x => x.BID == item.Id)?.ID);
        return loot;
    }

    /// <summary>"toadstool:3 king_morel!" are three toadstools and, as the boss, the king.</summary>
    static List<MissionEnemyDto> Enemies(Row row, string round, GameTables game)
    {
        var enemies = new List<MissionEnemyDto>();
        foreach (var word in round.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // The "!" goes before the split so that it can't spoil the count in "toadstool:3!",
            // which makes three bosses.
            var parts = word.TrimEnd('!').Split(':');
            // A bad word is reported and skipped while the rest of the round is kept. A missing
            // count means 1.
            if (!game.Server.Monsters.Concat(game.Server.Heroes).Any(x => x.Id == parts[0])) row.Complain($"No monster is called \"{parts[0]}\".");
            else if (!int.TryParse(parts.ElementAtOrDefault(1) ?? "1", out var count)) row.Complain($"\"{word}\" should be like toadstool:3.");
            else enemies.AddRange(Enumerable.Range(0, count).Select(_ => new MissionEnemyDto
            {
                VisualId = parts[0], Level = row.Number("level", 1), Rarity = Rarity.Common, IsBoss = word.EndsWith('!'),
            }));
        }
        return enemies;
    }

    /// <summary>
    /// Monsters are searched before heroes, so a monster wins if both have the id.
    /// </summary>
    static int Power(MissionEnemyDto enemy, GameTables game) =>
        game.Server.Monsters.Concat(game.Server.Heroes).FirstOrDefault(x => x.Id == enemy.VisualId) is { } fighter
            ? HeroRules.Power(HeroRules.Parameters(fighter, game.Server, enemy.Level, enemy.Rarity)) : 0;

    static GrindBattleProgressionDTO Step(Row row, int index, Row place) => new()
    {
        TemplateId = place.Id, Order = index, MissionId = row.Id, Type = UpgradeBattleType.DifficultyUp,
        Requirements = row.Number("wins before"), Difficulty = index + 1,
        MainIcon = "menu-battle", SmallIcon = "menu-battle", BigIcon = "menu-battle", Description = row.Key("grind.harder"),
    };
}
