namespace Korvo.Game.ProfileWindow;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings;
using Korvo.UI;

/// <summary>Marks the slots of heroes for which the inventory contains a better piece.</summary>
public sealed class ItemQualityNotificationSource : NotificationSource
{
    readonly UnitStorage _unitStorage;
    readonly ArtifactsStorage _artifactsStorage;
    readonly CampaignStorage _campaignStorage;
    readonly SpecialReactiveProperty<UISettings> _settings;

    public ItemQualityNotificationSource(
        UnitStorage unitStorage,
        ArtifactsStorage artifactsStorage,
        CampaignStorage campaignStorage,
        SpecialReactiveProperty<UISettings> settings
    )
    {
        _unitStorage = unitStorage;
        _artifactsStorage = artifactsStorage;
        _campaignStorage = campaignStorage;
        _settings = settings;
        artifactsStorage.OnDataUpdated += OnInventoryUpdated;
        campaignStorage.OnMissionsUpdated += Update;
    }

    public override void Dispose()
    {
        _artifactsStorage.OnDataUpdated -= OnInventoryUpdated;
        _campaignStorage.OnMissionsUpdated -= Update;
    }

    public override void RecreateNotification()
    {
        _notifications.Clear();
        var stored = _artifactsStorage.AllItems.Values.OfType<ItemArtifact>().ToLookup(item => item.Config.Slot);
        // Until the player has won a certain mission, all compatible pieces are recommended.
        bool isMissionWon = _artifactsStorage.IsMissionRequirementForCompatibleItemsComplete();
        foreach (var hero in _unitStorage.BattleUnits.OfType<PlayerUnit>().Where(hero => hero.IsAvailable))
        {
            foreach (var slot in hero.Slots)
                if (HasBetterPiece(hero, slot, stored[slot.Slot], isMissionWon))
                    _notifications.Add(Create(NotificationBadgeType.BETTER_ITEM, $"{hero.Id};{slot.SlotName}"));
        }
    }

    /// <summary>Does nothing, because the mark should stay until the player has equipped a better piece.</summary>
    public override bool UnmarkNotification(NotificationBadgeData record) => false;

    /// <summary>Ignores complete states: they arrive with the player's data, which updates all sources.</summary>
    void OnInventoryUpdated(bool isIncremental)
    {
        if (isIncremental)
            Update();
    }

    void Update()
    {
        RecreateNotification();
        ExecuteUpdate();
    }

    /// <param name="pieces">The pieces in the inventory for this slot.</param>
    bool HasBetterPiece(PlayerUnit hero, ArtifactSlotData slot, IEnumerable<ItemArtifact> pieces, bool isMissionWon)
    {
        if (!slot.IsAvailable || IsTakenByWeapon(hero, slot))
            return false;

        string role = hero.ClassRole?.Id;
        var recommended = pieces.Where(IsRecommended);

        // Any piece is better than none. Only a ring must also be recommended, and fit the hero's role.
        if (slot.Artifact is not { } worn)
            return slot.Slot == ArtifactSlot.RING
                ? recommended.Any(piece => piece.IsCompatibleWithRole(role))
                : pieces.Any();

        // Any recommended piece is better than one that is not. The weapon itself decides what is recommended.
        bool isWeapon = slot.Slot == ArtifactSlot.MAIN_HAND;
        if (!isWeapon && !IsRecommended(worn))
            return recommended.Any();

        // Of two recommended pieces, the one with the higher score or level is better.
        float wornScore = RoundScore(worn.GetGearScoreWithDressedBonuses());
        return recommended.Any(piece =>
            IsComparedByLevel(piece, worn)
                ? IsBetterByLevel(piece, worn, role)
                : RoundScore(piece.GetGearScoreWithInventoryBonuses()) > wornScore
        );

        bool IsRecommended(ItemArtifact piece) =>
            slot.Slot == ArtifactSlot.MAIN_HAND
                ? piece.ArtifactType == hero.WeaponType
                : _artifactsStorage.IsItemRecommendedWithWeapon(hero.WeaponType, piece.ArtifactType, isMissionWon);
    }

    /// <summary>Whether the slot only shows the two-handed weapon from the main hand.</summary>
    static bool IsTakenByWeapon(PlayerUnit hero, ArtifactSlotData slot) =>
        slot is { Slot: ArtifactSlot.OFF_HAND, Artifact: not null } && BaseUnit.IsTwoHandedWeapon(hero.WeaponType);

    /// <summary>
    /// Whether the levels decide, and not the scores. This is the case for pieces of different groups, if the settings
    /// name their type. At present, these are the staffs of mages and healers.
    /// </summary>
    static bool IsComparedByLevel(ItemArtifact piece, ItemArtifact worn) =>
        piece.IsNeedConsiderEffectiveLevel() && piece.GroupId != worn.GroupId;

    bool IsBetterByLevel(ItemArtifact piece, ItemArtifact worn, string role)
    {
        if (!piece.IsCompatibleWithRole(role))
            return false;
        if (worn.Config.Slot == ArtifactSlot.RING && !worn.IsCompatibleWithRole(role))
            return true;

        // The worn piece has this advantage, because the other one belongs to another group.
        float boost = _settings.Value.GearScoreSettings.EqualGroupIdBoost;
        return piece.GetEffectiveLevel() >= worn.GetEffectiveLevel() + boost;
    }

    static float RoundScore(float score) => MathF.Round(score, 2);
}
