namespace Korvo.Game.EconomicModifiers;

/// <summary>Where a modifier comes from.</summary>
public enum ModificatorCategory
{
    permanent,
    boost,
    premium,
    in_game_event,
    time_scroll,
    all,
}
