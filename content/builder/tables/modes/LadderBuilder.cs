/*
 * Copies the settings of the ladder into the server's data and builds its chain of leagues. The
 * settings are rows of the "ladder" table, read by name through two local functions, while the
 * price comes from the "new-player" table. The order of the rows in "leagues" is the order of the
 * ladder, from the lowest league up, and it decides the neighbours of each tier and the check of
 * its limits.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the ladder, on which players fight each other.</summary>
static class LadderBuilder
{
    /// <summary>
    /// These are text keys, and their order here is the order of the server's seasons.
    /// </summary>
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
        ladder.SeasonDays = GetInt("season days");
        // The texts are required through the first league's row, so "leagues" must not be empty.
        ladder.Seasons = [.. SeasonNames.Select(tables["leagues"][0].RequireText)];
        ladder.FirstRating = GetFloat("first rating");
        ladder.CarriedOver = GetFloat("carried over");
        ladder.Swing = GetFloat("swing");
        ladder.FirstSwing = GetFloat("first swing");
        ladder.CalibrationBattles = GetInt("calibration battles");
        ladder.ReturnBattles = GetInt("return battles");
        ladder.WinsForChest = GetInt("wins for a chest");
        ladder.ChestsADay = GetInt("chests a day");
        ladder.SearchSeconds = GetInt("search seconds");
        ladder.CountdownSeconds = GetInt("countdown seconds");
        ladder.SecondsApart = GetInt("seconds apart");
        ladder.Price = tables.GetRow("new-player", "arena takes").GetItems("has");

        var rows = tables["leagues"];
        // The neighbours come from the index. ElementAtOrDefault gives null outside the list, so
        // the first league has no previous tier and the last has no next one.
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
                            .FormatLoot(row, "the chest may hold", game)
                            .Replace("coin:soft", "gold:soft"),
                    },
                }
            );
            // The limits of neighbouring leagues must overlap: if the row above goes up at 1200,
            // this one may go down at 1199 but not at 1200. Otherwise a rating that has just
            // earned promotion would already be at the limit for demotion.
            if (index > 0 && row.GetInt("down at") >= rows[index - 1].GetInt("up at"))
                row.ReportError("\"down at\" should be lower than \"up at\" in the row above.");
        }

        // The cast cuts off a fraction, so 2.9 becomes 2.
        int GetInt(string name) => (int)GetFloat(name);
        float GetFloat(string name) => tables.GetRow("ladder", name).GetFloat("value");
    }
}
