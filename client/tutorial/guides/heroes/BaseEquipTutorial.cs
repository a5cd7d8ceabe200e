namespace Korvo.Tutorial;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Guides the player from the barracks to a hero, and lets him equip one item in one slot.</summary>
public class BaseEquipTutorial : UberTutorialUnit
{
    const string Barracks = "BarracksScreenView";
    const string Profile = "ProfileScreenView";
    static readonly string[] ProfileMessages =
    [
        PROFILE_SELECT_SLOT,
        PROFILE_SELECT_ARTIFACT,
        PROFILE_INVENTORY_OPENED,
        PROFILE_INVENTORY_CLOSED,
        HERO_CHANGED,
        ProfileScreenView.SlotsUpdatedMessage,
    ];

    readonly List<ArtifactSlotData> _lockedSlots = [];
    ArtifactsStorage _artifactsStorage;
    UnitStorage _unitStorage;

    [Inject]
    void Construct(ArtifactsStorage artifactsStorage, UnitStorage unitStorage)
    {
        _artifactsStorage = artifactsStorage;
        _unitStorage = unitStorage;
    }

    protected virtual string _targetUnitTemplateId => "";
    protected virtual string _targetItemId => "";

    /// <summary>
    /// The id of the item without its rarity. The hints end when the hero wears the item in any rarity.
    /// </summary>
    protected virtual string _targetBaseId => "";
    protected virtual string _targetSlot => "";

    /// <summary>Whether all other slots of all heroes are locked until the tutorial ends.</summary>
    protected virtual bool _isNeedBlockOtherUnitSlots => false;

    protected override RemoteEventName[] _requestsOfSteps => [RemoteEventName.equip_artifact];

    protected PlayerUnit TargetUnit => _unitStorage.GetBattleUnitByTemplateId(_targetUnitTemplateId);

    protected override void InnerAction()
    {
        base.InnerAction();
        BlockSlots();
    }

    public override void Dispose()
    {
        if (HasStarted)
            UnlockSlots();
        base.Dispose();
    }

    protected override void Subscribe()
    {
        base.Subscribe();
        foreach (string message in ProfileMessages)
            _uiMessenger.Subscribe(message, OnNeedUpdateProfileHighlights);
        _gameMessenger.Subscribe<HeroEquipSignal>(OnItemEquipped);
    }

    protected override void Unsubscribe()
    {
        base.Unsubscribe();
        foreach (string message in ProfileMessages)
            _uiMessenger.Unsubscribe(message, OnNeedUpdateProfileHighlights);
        _gameMessenger.Unsubscribe<HeroEquipSignal>(OnItemEquipped);
    }

    protected virtual void OnItemEquipped(HeroEquipSignal signal) { }

    protected virtual void OnNeedUpdateProfileHighlights(UIMessage message) => UpdateProfileState();

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        if (message.Node == null)
            return;
        if (message.isStarted)
            HideHighlight();
        else if (message.Node.Name == BarracksNode)
            ShowHeroHighlight();
        else if (message.Node.Name == ProfileNode)
            UpdateProfileState();
        else if (message.Node.Name == MapNode)
            ShowCrossHighlight(); // Points at the button that closes the map.
    }

    // ---- locks ----

    /// <summary>
    /// Whether the player has the item. Without it, he could never unlock the other slots. During the lesson, the
    /// server does not let him sell it.
    /// </summary>
    bool HasTargetItem =>
        _artifactsStorage
            .GetArtifactsByBaseId<ItemArtifact>(
                _targetBaseId,
                minimalRarity: default,
                ignoreLockStatus: true,
                excludeSkinnedItems: false
            )
            .Count > 0;

    void BlockSlots()
    {
        if (!_isNeedBlockOtherUnitSlots || !HasTargetItem)
        {
            SetLockedSlots([]);
            return;
        }

        SetLockedSlots(
            from hero in _unitStorage.BattleUnits
            from slot in hero.Slots
            where hero.TemplateId != _targetUnitTemplateId || slot.SlotName != _targetSlot
            select slot
        );
    }

    void UnlockSlots() => SetLockedSlots([]);

    /// <summary>
    /// Locks these slots, and unlocks the slots that were locked before. Heroes may have been added or removed since.
    /// </summary>
    void SetLockedSlots(IEnumerable<ArtifactSlotData> slots)
    {
        foreach (var slot in _lockedSlots)
            slot.IsTutorialLock = false;
        _lockedSlots.Clear();
        _lockedSlots.AddRange(slots);
        foreach (var slot in _lockedSlots)
            slot.IsTutorialLock = true;
        _uiMessenger.Raise(HEROES_UPDATED);
    }

    // ---- hints ----

    bool _isInventoryOpened => (_transformsController.GetView(Profile) as ProfileScreenView)?.IsInventoryOpened == true;

    void ShowHeroHighlight()
    {
        string name = "unit_" + _targetUnitTemplateId;
        WaitForObject(
            Barracks,
            name,
            () =>
            {
                EngineConsole.Write("TUTORIAL_DEBUG: try select unit " + _targetUnitTemplateId);
                ShowClickHand(Barracks, name, TapInterval, angle: 0);
            }
        );
    }

    /// <summary>Whether the hero wears the item. Items that he is only trying on are ignored.</summary>
    bool IsTargetItemEquipped =>
        _targetBaseId != ""
        && TargetUnit?.ArtifactSlots.Values.Any(slot =>
            slot.SlotName == _targetSlot && slot.OriginalArtifact?.BaseId == _targetBaseId
        ) == true;

    protected virtual void UpdateProfileState()
    {
        if (IsTargetItemEquipped)
        {
            HideHighlight(); // The player has nothing left to do until the lesson ends.
            return;
        }

        var hero = _cacheDataController.GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME);
        var slot = _cacheDataController.GetData<ArtifactSlotData>(UIConst.SELECTED_SLOT);
        var chosen = _cacheDataController.GetData<ItemArtifact>(UIConst.NEW_SELECTED_ITEM_CACHE_NAME);
        string equipButton = $"item_{_targetItemId}_equip";
        string itemCard = $"item_{_targetItemId}_back";

        if (hero?.TemplateId != _targetUnitTemplateId)
            ShowFrame("next_hero");
        else if (!_isInventoryOpened || slot?.SlotName != _targetSlot)
            ShowFrame("slot_" + _targetSlot);
        else if (chosen?.ItemId == _targetItemId)
            ShowFrame(equipButton, TutorialObject.SelectorType.Button);
        else
            WaitForObject(Profile, itemCard, () => ShowFrame(itemCard)); // The card may not exist yet.
    }

    /// <summary>Frames an object on the hero's screen; by default, with a square.</summary>
    void ShowFrame(string objectName, TutorialObject.SelectorType shape = TutorialObject.SelectorType.Squad) =>
        SelectObject(Profile, objectName, shape, isShowBlocker: false);

    /// <summary>
    /// Returns the item of this kind that fits the selected slot, in any rarity; if there is none, the first item that
    /// fits.
    /// </summary>
    protected string GetBestItemId(string baseId)
    {
        var fittingItems = _artifactsStorage.GetArtifactsBySlot; // Despite its name, for the selected slot.
        var item = fittingItems.Find(item => item.BaseId == baseId) ?? fittingItems.FirstOrDefault();
        return item?.ItemId ?? "";
    }
}
