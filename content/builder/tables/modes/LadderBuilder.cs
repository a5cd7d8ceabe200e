namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the ladder, on which players fight each other.</summary>
static class LadderBuilder
{
    static readonly string[] SeasonNames =
    [
        "season.fox",
        "season.owl",
        "season.boar",
        "season.stag",
        "season.wolf",
        "season.bear",
    ];

    public static void Build(SourceTables tables, GameTables game)
    {
        var ladder = game.Server.Ladder;
        ladder.SeasonDays = Rule("season days");
        ladder.Seasons = [.. SeasonNames.Select(tables["leagues"][0].RequireText)];
        ladder.FirstRating = Share("first rating");
        ladder.CarriedOver = Share("carried over");
        ladder.Swing = Share("swing");
        ladder.FirstSwing = Share("first swing");
        ladder.CalibrationBattles = Rule("calibration battles");
        ladder.ReturnBattles = Rule("return battles");
        ladder.WinsForChest = Rule("wins for a chest");
        ladder.ChestsADay = Rule("chests a day");
        ladder.SearchSeconds = Rule("search seconds");
        ladder.CountdownSeconds = Rule("countdown seconds");
        ladder.SecondsApart = Rule("seconds apart");
        ladder.Price = tables.GetRow("new-player", "arena takes").GetItems("has");

        var rows = tables["leagues"];
        foreach (var (index, row) in rows.Index())
        {
            ladder.Leagues.Add(
                new()
                {
                    SeasonGift = row.GetItems("season's end"),
                    Tier = new()
                    {
                        TierId = row.Id,
                        TierName = row.RequireText("league." + row.Id),
                        TierIcon = row.RequirePicture("league-" + row.Id),
                        PreviousTierId = rows.ElementAtOrDefault(index - 1)?.Id,
                        NextTierId = rows.ElementAtOrDefault(index + 1)?.Id,
                        DemotionElo = row.GetInt("down at"),
                        PromotionElo = row.GetInt("up at"),
                        PromotionReward = row.GetItems("reaching it"),
                        guaranteedBattleReward = row.GetDropChances("a win"),
                        // The client shows coins separately, and recognises them by this word.
                        PossibleBattleReward = ChestBuilder
                            .DescribeLoot(row, "the chest may hold", game)
                            .Replace("coin:soft", "gold:soft"),
                    },
                }
            );
            if (index > 0 && row.GetInt("down at") >= rows[index - 1].GetInt("up at"))
                row.ReportError("One would fall out of it on reaching it.");
        }

        int Rule(string name) => (int)Share(name);
        float Share(string name) => tables.GetRow("ladder", name).GetFloat("value");
    }
}
