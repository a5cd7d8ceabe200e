namespace Korvo.Game.ProfileWindow;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

// The slot of a hero that the player is choosing a piece for, and what he could put there.
public sealed partial class ArtifactsStorage
{
    /// <summary>Until this mission is won, whatever a weapon allows counts as recommended.</summary>
    static readonly ShortItemDto _missionRequirement = ItemType.MISSION.Of("camp_1_11");

    public ArtifactSlot CurrentSelectedSlot = ArtifactSlot.Unknown;

    ItemBase _itemInSlot;
    ArtifactType _weaponType;
    ArtifactType _originalWeaponType;
    string _currentUnitRole;

    public string CurrentSelectedSlotLocale => Localization.Text(CurrentSelectedSlot.ToString());
    public ArtifactType SelectedWeaponType => _weaponType;
    public int Count => GetArtifactsBySlot.Count;

    /// <summary>
    /// What is in the slot, then what suits the hero, what he could wear, and the rest; the better pieces first.
    /// </summary>
    public List<ItemArtifact> GetArtifactsBySlot
    {
        get
        {
            var worn = GetCorrectItemForSelect();
            bool comparesGroups = worn?.IsNeedConsiderEffectiveLevel() == true;
            var candidates = Artifacts
                .Where(item => item.Config.Slot == CurrentSelectedSlot && !IsSameAsWorn(item))
                .Order(Comparer<ItemArtifact>.Create(Compare))
                .OrderBy(Suitability);
            return worn == null ? [.. candidates] : [worn, .. candidates];

            int Compare(ItemArtifact one, ItemArtifact other)
            {
                if (!comparesGroups)
                    return one.CompareTo(other);
                int order = one.CompareValuesConsiderGroup(other, worn.GroupId);
                return order != 0 ? order : one.CompareTypes(other);
            }

            bool IsSameAsWorn(ItemArtifact item) =>
                item.ItemId == worn?.ItemId && !item.IsConfirmRequired && !worn.IsConfirmRequired;
        }
    }

    public void SetSelectedSlot(ArtifactSlot newSlot, ItemBase itemInSlot)
    {
        CurrentSelectedSlot = newSlot;
        _itemInSlot = itemInSlot;
    }

    /// <param name="newType">The weapon that other pieces should go with.</param>
    /// <param name="originalType">The kind of weapon that is the hero's own.</param>
    public void SetWeaponType(ArtifactType newType, ArtifactType originalType, string currentUnitRole)
    {
        _weaponType = newType;
        _originalWeaponType = originalType;
        _currentUnitRole = currentUnitRole;
    }

    public ItemArtifact GetCorrectItemForSelect() => _itemInSlot as ItemArtifact;

    public bool IsMissionRequirementForCompatibleItemsComplete() =>
        requirementsController.IsRequirementsCompleted(_missionRequirement);

    public bool IsItemRecommendedWithWeapon(ArtifactType weaponType, ArtifactType itemType) =>
        IsItemRecommendedWithWeapon(weaponType, itemType, IsMissionRequirementForCompatibleItemsComplete());

    public bool IsItemRecommendedWithWeapon(
        ArtifactType weaponType,
        ArtifactType itemType,
        bool isRequirementComplete
    ) =>
        clientConfigs.Value.EquipmentMap.IsitemCompatibleWithWeapon(weaponType, itemType, out bool isRecommended)
        && (isRecommended || !isRequirementComplete);

    /// <summary>0 for what suits the hero, 1 for what he could wear, 2 for the rest.</summary>
    public int Suitability(ItemArtifact item)
    {
        if (item.IsWeapon)
            return item.ArtifactType == _originalWeaponType ? 0 : 2;
        bool isCompatible = clientConfigs.Value.EquipmentMap.IsitemCompatibleWithWeapon(
            _weaponType,
            item.ArtifactType,
            out bool isRecommended
        );
        if (!isCompatible || !item.IsCompatibleWithRole(_currentUnitRole))
            return 2;
        return isRecommended ? 0 : 1;
    }
}
