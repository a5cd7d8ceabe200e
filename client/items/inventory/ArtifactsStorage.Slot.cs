namespace Korvo.Game.ProfileWindow;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

// The hero's slot for which the player selects a piece, and the pieces that fit there.
public sealed partial class ArtifactsStorage
{
    /// <summary>
    /// The mission after which fewer pieces are recommended. Until it is won, all pieces that are compatible with the
    /// weapon are recommended.
    /// </summary>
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
    /// The pieces for the selected slot: first the one that is worn there, then the recommended, the other compatible
    /// and all remaining ones. In each group, better pieces come first.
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
                .OrderBy(GetSuitabilityRank);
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

    /// <param name="newType">The weapon type that the other pieces should suit.</param>
    /// <param name="originalType">The type of the weapon that the hero wears.</param>
    /// <param name="currentUnitRole">The hero's role, because some pieces are only for certain roles.</param>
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

    /// <summary>Returns 0 for a recommended piece, 1 for another compatible one, and 2 for the rest.</summary>
    public int GetSuitabilityRank(ItemArtifact item)
    {
        // Weapons are compared with the hero's own weapon, all other pieces with the selected weapon.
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
