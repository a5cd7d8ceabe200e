/*
 * Turns each row of the investments table into four linked entries: a permanent modifier, a clan
 * investment with priced levels, and two client rows for visuals. They share the row id, which is
 * how a level names its modifier. Prices grow by a constant factor per level and are rounded per
 * stage by RoundPrice.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.EconomicModifiers;
using Korvo.Protocol;

/// <summary>
/// Builds the investments, for which players pay coins and get permanent bonuses. Each is a modifier whose value
/// increases with its level.
/// </summary>
static class InvestmentBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        game.Server.Investments.MembersForOne = tables
            .GetRow("economy", "members of a clan who finish an investment for one more")
            .GetInt("value");
        foreach (var row in tables["investments"])
        {
            // The column "percent" decides the kind of bonus: if it has a value, the bonus
            // multiplies, and otherwise the amount in "adds" is added.
            bool isShare = row.GetText("percent") != null;
            double bonus = row.GetFloat(isShare ? "percent" : "adds");
            int stageCount = row.GetInt("stages");
            // A share is stored as a fraction, so 5 percent becomes a MathValue of 0.05, while an
            // added 5 stays 5.
            game.Config.ModifierTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Label = row.Id,
                    Category = ModificatorCategory.permanent,
                    TargetType = row.GetEnum<ModifierTargetType>("changes"),
                    TargetId = row.GetText("of") == "all" ? IModifiers.AllTargets : row.GetReference("of", "buildings"),
                    MathType = isShare ? ModifierMathType.MULTIPLY : ModifierMathType.ADDITIVE,
                    MathValue = isShare ? bonus / 100 : bonus,
                }
            );
            game.Config.ClanInvestmentTemplates.Add(
                new()
                {
                    TemplateId = row.Id,
                    SortOrder = row.GetInt("order"),
                    Levels =
                    [
                        .. Enumerable
                            .Range(1, row.GetInt("levels"))
                            .Select(level =>
                            {
                                // The power is level - 1, so level 1 costs exactly "soft". With
                                // soft 1000 and dearer 1.5, level 3 costs 1000 * 2.25 = 2250
                                // before rounding.
                                double levelPrice = row.GetInt("soft") * Math.Pow(row.GetFloat("dearer"), level - 1);
                                // Rounding is done per stage, and LevelCost is multiplied from the
                                // result, so the stages add up to the level exactly. For 2250 in 4
                                // stages, 562.5 becomes 560 and the level costs 2240.
                                long stagePrice = RoundPrice(levelPrice / stageCount);
                                // BonusValue is the number as written in the table, so 5 percent
                                // is 5 here and not 0.05, and it is the same at every level.
                                return new Game.DTO.InvestmentLevelConfig
                                {
                                    Level = level,
                                    Modifier = row.Id,
                                    BonusValue = bonus,
                                    Icon = row.Icon,
                                    Description = row.DescriptionKey,
                                    DisplayFormat = row.RequireText("investment.bonus." + row.GetText("shown as")),
                                    StagesCost = [.. Enumerable.Repeat(stagePrice, stageCount)],
                                    LevelCost = stagePrice * stageCount,
                                };
                            }),
                    ],
                }
            );
            // VisualId must equal the VisualId of the modifier template above, and both are the
            // row id.
            game.AddClientRow(
                "ModifersVisualConfig",
                "Boosters",
                new
                {
                    VisualId = row.Id,
                    row.Icon,
                    Description = row.DescriptionKey,
                }
            );
            game.AddClientRow(
                "InvestmentsVisualConfig",
                "Investments",
                new
                {
                    row.Id,
                    Name = row.NameKey,
                    SortOrder = row.GetInt("order"),
                    row.Icon,
                }
            );
        }
    }

    /// <summary>Rounds a price to two digits, so that it is easy to read.</summary>
    static long RoundPrice(double price)
    {
        // The unit is the place of the second digit: 1234 has the logarithm 3.09, so the unit is
        // 100 and the result 1200. The price must be above zero to have a finite logarithm. Below
        // 10 the unit is a fraction and the cast cuts the rest off, so 7.26 becomes 7.3 and then
        // 7. Math.Round takes halves to the even number, so 125 gives 120.
        double unit = Math.Pow(10, Math.Floor(Math.Log10(price)) - 1);
        return (long)(Math.Round(price / unit) * unit);
    }
}
