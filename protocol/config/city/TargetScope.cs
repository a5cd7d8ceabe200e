namespace Korvo.Game.EconomicModifiers;

/// <summary>The kinds of targets that a modifier can have.</summary>
public enum TargetScope
{
    building_template,
    item_category,
    unit_template,
    worker_template,
    grind_battle,
    pvp_battle,
}
