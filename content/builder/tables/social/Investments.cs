/*
 * Reads the investments table and adds, for each row, a permanent modifier, a clan investment with
 * a list of levels, and two client rows. The row id ties these together, so it has to be the same
 * in all of them. The price of a level is worked out from its number, split into stages and
 * rounded by Round.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.EconomicModifiers;
using Korvo.Protocol;

/// <summary>
/// Builds the investments, for which players pay coins and get permanent bonuses. Each is a modifier whose value
/// increases with its level.
/// </summary>
static class Investments
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // This one number applies to investments as a whole, so it comes from the economy table
        // and is set once before the loop.
        game.Server.Investments.MembersForOne = tables
            .Row("economy", "members of a clan who finish an investment for one more")
            .Number("value");
        foreach (var row in tables["investments"])
        {
            // A row is a share if "percent" has a value; "adds" is read just for the other rows.
            bool isShare = row.Text("percent") != null;
            double bonus = row.Decimal(isShare ? "percent" : "adds");
            // The modifier works with fractions, so 20 percent is stored as 0.2 with MULTIPLY, and
            // a fixed bonus is stored unchanged with ADDITIVE.
            game.Config.ModifierTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Label = row.Id,
                    Category = ModificatorCategory.permanent,
                    TargetType = row.One<ModifierTargetType>("changes"),
                    TargetId = row.Text("of") == "all" ? IModifiers.AllTargets : row.Reference("of", "buildings"),
                    MathType = isShare ? ModifierMathType.MULTIPLY : ModifierMathType.ADDITIVE,
                    MathValue = isShare ? bonus / 100 : bonus,
                }
            );
            game.Config.ClanInvestmentTemplates.Add(
                new()
                {
                    TemplateId = row.Id,
                    SortOrder = row.Number("order"),
                    Levels =
                    [
                        .. Enumerable
                            .Range(1, row.Number("levels"))
                            .Select(level =>
                            {
                                // Each level costs "dearer" times the one before, starting at
                                // "soft" for level 1. The price is divided by the stages before
                                // rounding: with soft 500, dearer 2 and 3 stages, level 1 gives
                                // 166.7 and so 170 per stage, and level 2 gives 333.3 and so 330.
                                long stage = Round(
                                    row.Number("soft")
                                        * Math.Pow(row.Decimal("dearer"), level - 1)
                                        / row.Number("stages")
                                );
                                // LevelCost is the sum of the rounded stages and may differ from
                                // the unrounded price: three stages of 170 make 510, not 500.
                                // BonusValue keeps the table's number, without the division by 100
                                // that the modifier gets.
                                return new Game.DTO.InvestmentLevelConfig
                                {
                                    Level = level,
                                    Modifier = row.Id,
                                    BonusValue = bonus,
                                    Icon = row.Icon,
                                    Description = row.TextKey,
                                    DisplayFormat = row.Key("investment.bonus." + row.Text("shown as")),
                                    StagesCost = [.. Enumerable.Repeat(stage, row.Number("stages"))],
                                    LevelCost = stage * row.Number("stages"),
                                };
                            }),
                    ],
                }
            );
            game.Show(
                "ModifersVisualConfig",
                "Boosters",
                new
                {
                    VisualId = row.Id,
                    row.Icon,
                    Description = row.TextKey,
                }
            );
            // SortOrder comes from the same column as in the template above, which keeps the two
            // in step.
            game.Show(
                "InvestmentsVisualConfig",
                "Investments",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    SortOrder = row.Number("order"),
                    row.Icon,
                }
            );
        }
    }

    /// <summary>Rounds a price to two digits, so that it is easy to read.</summary>
    static long Round(double price)
    {
        // Finds the power of ten at the second digit: for 4567 the logarithm is 3.66, so the unit
        // is 10 to the power of 2, and 45.67 rounds to 46, giving 4600. It relies on a price above
        // zero, since the logarithm of zero is not finite. For prices below 10 the unit is 0.1 or
        // less, and the cast then drops the decimals: 8.5 ends as 8.
        double unit = Math.Pow(10, Math.Floor(Math.Log10(price)) - 1);
        return (long)(Math.Round(price / unit) * unit);
    }
}
