namespace Korvo.LocalServer;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// Puts runes into weapons and enchantments on armour. The previous rune or enchantment is lost. Worn and locked items
/// can be improved too.
/// </summary>
static class ImprovementRequests
{
    [Request(RemoteEventName.rune_insert)]
    static void InsertRune(Turn turn, InsertRuneModel request)
    {
        var weapon = turn.Account.GetItem(request.ItemId);
        var gear = turn.GetGearTemplate(weapon);
        var spentRune = turn.SpendItem(request.RuneId); // undone if one of the checks fails
        var rune = turn.Config.GetRuneConfig(spentRune.TemplateId);
        var effect = rune?.Effects.Find(effect => effect.UnitRole == gear.UnitRole);

        bool isWeapon = gear is { Slot: ArtifactSlot.MAIN_HAND, Type: not ArtifactType.Wpn_Shield };
        turn.Require(rune != null && effect != null && isWeapon, "error_rune_does_not_fit");
        turn.Require(weapon.Customization.Rune?.Id != rune.Id, "error_already_inserted");
        turn.Require(effect.Requirements);

        turn.SetPurpose(rune.Id).Pay(rune.Cost);
        weapon.Customization.Rune = ItemType.RUNE.Of(rune.Id);
        turn.UpdateWearerStats(weapon);
    }

    /// <summary>Puts an enchantment on armour. Without a perk, it can be applied again to roll other values.</summary>
    [Request(RemoteEventName.enchant_item)]
    static void EnchantItem(Turn turn, EnchantItemModel request)
    {
        var armour = turn.Account.GetItem(request.ItemId);
        var gear = turn.GetGearTemplate(armour);
        var spentEnchantment = turn.SpendItem(request.EnchantmentId); // undone if one of the checks fails
        var enchantment = turn.Config.GetEnchantmentConfig(spentEnchantment.TemplateId);
        turn.Require(
            enchantment != null && enchantment.ItemTypes.Contains(gear.Type),
            "error_enchantment_does_not_fit"
        );
        bool isOther = armour.Customization.Enchantment?.Id != enchantment.Id;
        bool hasPerk = !string.IsNullOrEmpty(enchantment.Perk);
        turn.Require(isOther || !hasPerk, "error_already_inserted");

        turn.SetPurpose(enchantment.Id).Pay(enchantment.InstallCost);
        armour.Customization.Enchantment = new()
        {
            Type = ItemType.ENCHANT_ITEM,
            Id = enchantment.Id,
            Value = 1,
            Characteristics = enchantment.Characteristics.ConvertAll(range => new CharacteristicClientView
            {
                Id = range.CharacteristicType,
                Value = turn.Random.Next(range.MinValue, range.MaxValue + 1),
            }),
        };
        turn.UpdateWearerStats(armour);
    }
}
