namespace Korvo.Game.ProfileWindow;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

// Tells the item list which weapon and class the hero has, and warns the player about gear that does not suit them.
public sealed partial class ProfileScreenView
{
    [Authored("warning")]
    SceneObject _noCompatibleEquipmentObject;

    [Authored("wrongArmour")]
    SceneObject _notCompatibleTypeObject;

    /// <summary>The warning for all items that do not suit the hero's class, not only for rings.</summary>
    [Authored("wrongRole")]
    SceneObject _notCompatibleRingObject;

    [Authored("weakRune")]
    SceneObject _lowRuneEffectiveTooltipObject;

    /// <summary>
    /// Whether an item in the selected slot would replace a two-handed weapon. Then the hero counts as unarmed.
    /// </summary>
    bool IsReplacingTwoHandedWeapon =>
        SelectedSlot == ArtifactSlot.OFF_HAND && BaseUnit.IsTwoHandedWeapon(MainHandType);

    /// <summary>The weapon type that the hero's other gear should suit.</summary>
    /// <param name="item">The item that he tries on or equips, or null.</param>
    ArtifactType GetWeaponTypeWith(ItemArtifact item)
    {
        if (item is { IsWeapon: true })
            return item.ArtifactType;
        return IsReplacingTwoHandedWeapon ? ArtifactType.Unarmed : MainHandType;
    }

    /// <summary>Sets the weapon type and class that the listed items should suit, and updates the warning.</summary>
    void UpdateWeaponType(ItemArtifact item)
    {
        _artifactsStorage.SetWeaponType(
            GetWeaponTypeWith(item),
            Hero?.OriginalWeaponType ?? ArtifactType.Unarmed,
            Hero?.ClassRole?.Id ?? ""
        );
        UpdateCompatibleEquipmentAttention(item);
    }

    void UpdateCompatibleEquipmentAttention(ItemArtifact item)
    {
        var weapon = IsReplacingTwoHandedWeapon ? ArtifactType.Unarmed : GetWeaponTypeWith(item);
        bool isArmourWrong = Hero != null && (IsUnsuitable(ArtifactSlot.BODY) || IsUnsuitable(ArtifactSlot.HEAD));
        bool isRoleWrong = Hero != null && Hero.UnitSlots.Select(GetPreviewedItem).Any(IsForOtherRole);
        bool isRuneWeak = GetPreviewedItem(ArtifactSlot.MAIN_HAND) is { IsShowLowRuneEffectivenessBlock: true };

        _noCompatibleEquipmentObject.SetActive(isArmourWrong || isRoleWrong || isRuneWeak);
        _notCompatibleTypeObject.SetActive(isArmourWrong);
        _notCompatibleRingObject.SetActive(!isArmourWrong && isRoleWrong);
        _lowRuneEffectiveTooltipObject.SetActive(!isArmourWrong && !isRoleWrong && isRuneWeak);

        ItemArtifact GetPreviewedItem(ArtifactSlot slot) =>
            item?.Config.Slot == slot ? item : currentUnit?.ItemBySlot(slot);

        // An item for an empty slot passes. Until the hero wears it, only its mark in the list warns the player.
        bool IsUnsuitable(ArtifactSlot slot) =>
            Hero.ItemBySlot(slot) != null
            && !_artifactsStorage.IsItemRecommendedWithWeapon(weapon, GetPreviewedItem(slot).ArtifactType);

        // Ignores weapons, because they determine the class. The class changes only when the server has replied.
        bool IsForOtherRole(ItemArtifact piece) =>
            piece is { IsWeapon: false } && !piece.IsCompatibleWithRole(Hero.ClassRole?.Id);
    }
}
