/*
 * Computes the texts for one level on each access, from the config and the two level numbers fixed
 * at construction.
 */
namespace Korvo.Social;

using System.Globalization;
using Korvo.Core;
using Korvo.Game.DTO;

/// <summary>A level of an investment, with the player's own bonus and the additional one from his clan.</summary>
public sealed class InvestmentLevelEntity(InvestmentLevelConfig config, int minelevel, int clanLevel)
{
    const string NoBonus = "-";

    readonly int _minelevel = minelevel;
    readonly int _clanLevel = clanLevel;

    public int Level => config.Level;
    public string Icon => config.Icon;
    public string Description => config.Description.Translate(FormatBonus(1));
    public bool IsLevelCompleted => _minelevel >= config.Level;
    public string MineBonus => IsLevelCompleted ? FormatBonus(1) : NoBonus;
    /// <summary>
    /// Scales with the clan's level, unlike MineBonus, which counts the bonus once.
    /// </summary>
    public string ClanBonus => _clanLevel >= 1 ? FormatBonus(_clanLevel) : NoBonus;

    /// <summary>
    /// Multiplies before rounding to at most two decimals, so 0.125 times 2 gives 0.25.
    /// </summary>
    string FormatBonus(int times) =>
        config.DisplayFormat.Translate((config.BonusValue * times).ToString("0.##", CultureInfo.InvariantCulture));
}
