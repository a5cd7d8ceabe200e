namespace Korvo.ContentBuilder.Tables;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Campaigns with their missions, and the battles that can be fought again for materials.</summary>
static class Missions
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var regions = tables["campaigns"].GroupBy(x => x.Group);
        var missions = tables["missions", "grinds"].ToLookup(x => x.Group);
        foreach (var region in regions)
        {
            var template = new MapRegionDto { Id = region.Key, Name = region.First().Key(region.Key + ".name"), Description = region.First().Key(region.Key + ".text"), Requirements = [], Campaign = [] };
            game.Config.MapRegions.Add(template);
            foreach (var campaign in region)
            {
                var grinds = campaign.References("grinds", "grind-places").SelectMany(x => missions[x]).Select(x => Mission(x, MissionTypes.GRIND, game)).ToList();
                var story = missions[campaign.Id].ToList();
                template.Campaign.Add(new()
                {
                    Id = campaign.Id,
                    SortOrder = campaign.Number("order"),
                    MissionInfos = [.. story.Select(x => Mission(x, x.Yes("boss") ? MissionTypes.PVE_BOSS : MissionTypes.PVE, game)), .. grinds],
                });
                foreach (var (mission, next) in template.Campaign[^1].MissionInfos.Take(story.Count).Zip(story.Skip(1).Append(null)))
                {
                    if (next != null) mission.NextMissions = [next.Id];
                    else mission.IsLastMission = true;
                }
                game.Show("CampaignsConfig", "Campaigns", new { VisualId = campaign.Id, Name = campaign.NameKey, Description = campaign.TextKey, MapBackgroundColor = campaign.Text("ground") });
            }
        }

        foreach (var place in tables["grind-places"])
        {
            game.Config.GrindBattleProgressions[place.Id] = [.. missions[place.Id].Select((row, i) => Step(row, i, place))];
            foreach (var resource in place.Amounts("gives"))
                game.Config.GrindBuyResources.Add(new() { ResourceId = resource.Id, TemplateId = place.Id, Price = place.Amounts("or buy for") });
        }
    }

    static MissionDTO Mission(Row row, string type, GameTables game)
    {
        var rounds = new List<List<MissionEnemyDto>> { new() };
        foreach (var word in row.Words("enemies"))
            if (word == "/") rounds.Add([]);
            else rounds[^1].Add(Enemy(row, word, game));
        game.Server.Enemies[row.Id] = rounds;

        int power = row.Number("power"), food = row.Number("food");
        List<ShortItemDto> price = food == 0 ? [] : [new() { Type = ItemType.COIN, Id = "food", Value = food }];
        var at = row.Text("at", "0,0").Split(',');
        return new()
        {
            Id = row.Id, Name = row.NameKey, Description = row.TextKey, Type = type == MissionTypes.GRIND ? "GRIND" : "PVE", MissionType = type,
            Position = new(float.Parse(at[0]), float.Parse(at[^1])),
            Price = price, AutoBattlePrice = price, AutoBattlePricePremium = price, AutoBattleBluePrice = price, AutoBattleBluePricePremium = price,
            MinRatingForAutoBattle = power, BlueRatingForAutoBattle = power * 2, Power = power, MinTutorialPower = power / 2,
            PossibleItems = row.Chances("gives"), NumberOfRounds = rounds.Count, DeckSizeUnit = row.Number("heroes", 3),
        };
    }

    /// <summary>"toadstool*3" is a toadstool of level 3; a "!" behind it makes it the boss.</summary>
    static MissionEnemyDto Enemy(Row row, string word, GameTables game)
    {
        var parts = word.TrimEnd('!').Split('*');
        if (!game.Server.Monsters.Exists(x => x.Id == parts[0]) && !game.Server.Heroes.Exists(x => x.Id == parts[0])) row.Complain($"No monster is called \"{parts[0]}\".");
        return new() { VisualId = parts[0], Level = parts.Length > 1 && int.TryParse(parts[1], out var level) ? level : 1, Rarity = Rarity.Common, IsBoss = word.EndsWith('!') };
    }

    static GrindBattleProgressionDTO Step(Row row, int index, Row place) => new()
    {
        TemplateId = place.Id, Order = index, MissionId = row.Id, Type = UpgradeBattleType.DifficultyUp, Requirements = row.Number("wins before"), Difficulty = index + 1,
        MainIcon = "menu-battle", SmallIcon = "menu-battle", BigIcon = "menu-battle", Description = row.Key("grind.harder"),
    };
}
