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
        bool isRequirementComplete = _artifactsStorage.IsMissionRequirementForCompatibleItemsComplete();
        foreach (var hero in _unitStorage.BattleUnits.OfType<PlayerUnit>().Where(hero => hero.IsAvailable))
        {
            foreach (var slot in hero.Slots)
                if (HasBetterPiece(hero, slot, stored[slot.Slot], isRequirementComplete))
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
    bool HasBetterPiece(
        PlayerUnit hero,
        ArtifactSlotData slot,
        IEnumerable<ItemArtifact> pieces,
        bool isRequirementComplete
    )
    {
        var weapon = hero.WeaponType;
        var worn = slot.Artifact;
        bool isTakenByWeapon = worn != null && slot.Slot == ArtifactSlot.OFF_HAND && BaseUnit.IsTwoHandedWeapon(weapon);
        if (!slot.IsAvailable || isTakenByWeapon)
            return false;

        string role = hero.ClassRole?.Id;
        var recommended = pieces.Where(IsRecommended);
        // Any piece is better than an empty slot, but a ring must fit the hero's role.
        if (worn == null)
            return slot.Slot == ArtifactSlot.RING
                ? recommended.Any(piece => piece.IsCompatibleWithRole(role))
                : pieces.Any();
        if (slot.Slot != ArtifactSlot.MAIN_HAND && !IsRecommended(worn))
            return recommended.Any();

        float score = RoundScore(worn.GetGearScoreWithDressedBonuses());
        return recommended.Any(piece =>
            piece.IsNeedConsiderEffectiveLevel() && piece.GroupId != worn.GroupId
                ? IsBetterByLevel(piece)
                : RoundScore(piece.GetGearScoreWithInventoryBonuses()) > score
        );

        bool IsRecommended(ItemArtifact piece) =>
            slot.Slot == ArtifactSlot.MAIN_HAND
                ? piece.ArtifactType == weapon
                : _artifactsStorage.IsItemRecommendedWithWeapon(weapon, piece.ArtifactType, isRequirementComplete);

        bool IsBetterByLevel(ItemArtifact piece)
        {
            if (!piece.IsCompatibleWithRole(role))
                return false;
            if (slot.Slot == ArtifactSlot.RING && !worn.IsCompatibleWithRole(role))
                return true;
            // A piece of another group needs this lead in levels.
            return piece.GetEffectiveLevel()
                >= worn.GetEffectiveLevel() + _settings.Value.GearScoreSettings.EqualGroupIdBoost;
        }
    }

    static float RoundScore(float score) => MathF.Round(score, 2);
}
