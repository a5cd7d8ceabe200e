/*
 * Lists bonus types for the ModifierType field of BoostData, while Formulas groups modifiers by
 * their ModifierTargetType instead.
 */
namespace Korvo.Game.EconomicModifiers;

/// <summary>The types of bonuses, as the config of items names them.</summary>
public enum EconomicModifierType
{
    /// <summary>
    /// Numbering is implicit and starts at 0, which makes energy_limit 6; a member inserted earlier
    /// would shift it.
    /// </summary>
    craft_speed_for_building,
    merge_speed_for_building,
    craft_time_for_category_items,
    merge_time_for_category_items,
    resource_generation_for_building,
    resource_limit_for_building,
    energy_limit,
    double_craft,
    workers_effective_for_building,
    building_upgrade_time,
    building_upgrade_cost,
    resource_limit_bonus,
    slot_increase,
    resource_per_hour,
    artifact_limit_bonus,
    workers_effective_bonus,
    craft_effective_bonus,
    bread_resource_per_hour,
    premium_resource_per_hour,
    premium_craft_effective_bonus,
    item_price_multiplier,
}
