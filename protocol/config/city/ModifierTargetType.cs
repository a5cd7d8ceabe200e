/*
 * Lists the possible targets of a modifier, from which ModifierTemplateClientView selects one as
 * its TargetType.
 */
namespace Korvo.Game.EconomicModifiers;

/// <summary>The values that a modifier can change.</summary>
public enum ModifierTargetType
{
    craft_free_time,
    craft_slot_limit,
    craft_effectiveness,
    merge_effectiveness,
    request_energy,
    building_upgrade_time,
    building_upgrade_cost,
    building_resource_generation,
    building_storage_resource_limit,
    inventory_resource_limit,
    inventory_artifact_limit,
    worker_effectiveness,
    unit_exp,
    craft_double_chance,
    craft_rarity_upgrade,
    merge_chance,
    merge_rarity_upgrade,
    battle_double_resource,
    /// <summary>
    /// The members above count up from 0 to 17, so inserting one shifts those after it, but not
    /// this one.
    /// </summary>
    item_price_multiplier = 1000,
}
