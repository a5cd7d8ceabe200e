namespace Korvo.Game.EconomicModifiers;

/// <summary>What kind of thing a modifier changes.</summary>
public enum TargetScope
{
    building_template,
    item_category,
    unit_template,
    worker_template,
    grind_battle,
    pvp_battle,
}
