namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.Net;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The gear of one hero or worker. The player selects a slot, and a panel lists the items for it. Two arrows
/// switch to the previous and next hero.
/// </summary>
public sealed partial class ProfileScreenView : BaseWindow
{
    public const string SlotSelectedMessage = "ProfileSelectSlotUI";
    public const string SlotsUpdatedMessage = "ProfileScreenViewSlotsUpdated";
    public const string LockedSlotMessage = "show_artifact_slot_attention";

    [Authored("inventory")]
    RectTransform _allInventoryPart;

    [Authored("inventoryContent")]
    CanvasGroup _inventoryInnerObject;

    [Authored("shelf")]
    GridCarouselDataView _inventoryCarousel;

    [Authored("slots")]
    RectTransform _slotsPart;

    [Authored("slotsLayout")]
    Grid _slotsLayout;

    [Authored("slotsList")]
    AbstractPrefabSpawnerDataView _slotPrefabSpawner;

    [Authored("turnClosed")]
    SceneObject _heroRotateRectInventoryHidden;

    [Authored("turnOpen")]
    SceneObject _heroRotateRectInventoryShowed;

    [Authored("class")]
    HeroClassComponent _heroClassComponent;

    [Authored("faction")]
    HeroOrderComponent _heroFactionComponent;
    float _animationTime = 0.28f;
    float _slotsPositionOffset = 12;
    float _slotsSpacingOffset = 12;

    CacheDataController _cacheDataController;
    PlayerController _playerController;
    RemoteCommunication _remoteCommunication;
    ProfileSceneController _profileSceneController;
    QuestData _questData;
    ArtifactsStorage _artifactsStorage;
    CraftStorage _craftStorage;
    UnitStorage _unitStorage;

    Sequence _panelSequence;
    float _closedSlotsY;
    float _closedSlotsSpacing;
    BaseUnit currentUnit;
    bool isInventoryOpened;
    bool _isManualExit;

    [Inject]
    void ProfileConstruct(
        CacheDataController cache,
        PlayerController playerController,
        Player player,
        RemoteCommunication remote,
        ProfileSceneController scene,
        QuestData questData
    )
    {
        _cacheDataController = cache;
        _playerController = playerController;
        _remoteCommunication = remote;
        _profileSceneController = scene;
        _questData = questData;
        _artifactsStorage = player.ArtifactsStorage;
        _craftStorage = player.CraftStorage;
        _unitStorage = player.UnitStorage;
    }

    public bool IsInventoryOpened => isInventoryOpened;

    /// <summary>Null while a worker is shown.</summary>
    PlayerUnit Hero => currentUnit as PlayerUnit;
    ArtifactSlot SelectedSlot => _artifactsStorage.CurrentSelectedSlot;

    /// <summary>The item that the hero wears in the selected slot, or null.</summary>
    ItemArtifact EquippedItem => _artifactsStorage.GetCorrectItemForSelect();

    /// <summary>The item that is selected in the panel.</summary>
    ItemArtifact Highlighted
    {
        get => _cacheDataController.GetData<ItemArtifact>(UIConst.NEW_SELECTED_ITEM_CACHE_NAME);
        set => _cacheDataController.AddCacheData(UIConst.NEW_SELECTED_ITEM_CACHE_NAME, value);
    }

    // ---- showing and hiding ----

    protected override void Created()
    {
        base.Created();
        _inventoryInnerObject.Alpha = 0;
        _closedSlotsY = _slotsPart.AnchoredPosition.Y;
        _closedSlotsSpacing = _slotsLayout.Spacing.Y;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        SelectRotationArea(isOpen: false);
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        Subscribe(PROFILE_SELECT_SLOT, OnSelectSlot);
        Subscribe(PROFILE_SELECT_ARTIFACT, OnSelectArtifactInInventory);
        Subscribe(ITEM_HERO_EQUIP, ItemHeroEquip);
        Subscribe(ITEM_HERO_TAKEOFF, ItemHeroUnequip);
        Subscribe(UPDATE_ITEM_POPUP, OnEquippedItemChanged);
        Subscribe(PROFILE_UPDATE_RUNE, () => UpdateArtifact());
        Subscribe(PROFILE_SHOW_CUSTOMIZE_UI, () => Raise(SHOW_CUSTOMIZATION_SCREEN_NODE));
        Subscribe(
            ON_UNIT_CLICK,
            () => ChangeUnit(_cacheDataController.GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME))
        );
        Subscribe(NEED_GO_TO_SHOP, () => RaiseAfterTransition(SHOW_SHOP_SCREEN_VIEW));
        _slotPrefabSpawner.OnCompleteUpdate += OnSlotsUpdated;
        RunWhenHidden(() => _slotPrefabSpawner.OnCompleteUpdate -= OnSlotsUpdated);
        UpdateInitialState();
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        ResetPreview();
        HideInventory(isDirectHide: false);
    }

    public override bool HandleBackButton()
    {
        if (!isInventoryOpened)
            return base.HandleBackButton();
        HideInventory(isDirectHide: true);
        return true;
    }

    /// <summary>
    /// Called when the player leaves the screen himself. The slot is then deselected the next time the screen opens.
    /// </summary>
    public void DirectExit() => _isManualExit = true;

    void OnSlotsUpdated() => Raise(SlotsUpdatedMessage);

    void UpdateInitialState()
    {
        currentUnit = _cacheDataController.GetData<BaseUnit>(UIConst.SELECTED_UNIT_CACHE_NAME);
        if (currentUnit == null)
            return;

        bool isSlotSelected = SelectedSlot != ArtifactSlot.Unknown;
        _isManualExit |= isSlotSelected && !currentUnit.ArtifactSlots.ContainsKey(SelectedSlot);
        // An item that is selected without a slot is deselected: it comes from the rune popup, and may be sold by now.
        if (_isManualExit || !isSlotSelected)
            ClearSelection(newSlot: ArtifactSlot.Unknown);
        else
            SelectSlot(SelectedSlot);

        if (Highlighted != null)
            OnSelectArtifactInInventory();
        else
            DeselectItem();

        if (_isManualExit && isInventoryOpened)
        {
            SetPanel(isOpen: false);
            _panelSequence.Kill(complete: true);
        }

        ShowClassAndFaction();
        UpdateWeaponType(item: null);
        ShowFlag();
        _isManualExit = false;
    }

    void ShowFlag() => _profileSceneController.UpdateFlag(Hero?.Rarity ?? Rarity.Common);

    void ShowClassAndFaction()
    {
        _heroClassComponent.SetOutput(currentUnit);
        _heroFactionComponent.SetOutput(currentUnit);
    }

    /// <summary>Called when an equipped item has changed. An enchantment can give the hero another faction.</summary>
    void OnEquippedItemChanged()
    {
        ShowClassAndFaction();
        UpdateCompatibleEquipmentAttention(item: null);
    }

    // ---- the slots ----

    void SelectSlot(ArtifactSlot slot)
    {
        var worn = currentUnit.OriginalItemBySlot(slot);
        _artifactsStorage.SetSelectedSlot(slot, worn);
        _cacheDataController.AddCacheData(UIConst.OLD_SELECTED_ITEM_CACHE_NAME, worn);
        _cacheDataController.AddCacheData(UIConst.SELECTED_SLOT, currentUnit.ArtifactSlots.GetValueOrDefault(slot));
        UpdateWeaponType(worn);
        Raise(SlotSelectedMessage);
    }

    void OnSelectSlot()
    {
        var tapped = _cacheDataController.GetData<ArtifactSlotData>(UIConst.SELECTED_SLOT);
        if (tapped == null || tapped.Slot == SelectedSlot)
            return;
        if (!tapped.IsAvailable)
        {
            Raise(LockedSlotMessage);
            return;
        }

        SetNextWeapon(MainHandType);
        SelectSlot(tapped.Slot);
        DeselectItem();
        Highlighted = EquippedItem;
        if (!isInventoryOpened)
            ShowInventory();
        ScrollToCurrentItem();
        SetUsedArtifactStatus(isSelecting: true);
        _gameMessenger.RaiseEvent<SynchronizeUnitModelSignal>(null);
    }

    /// <summary>Deselects the item, and selects this slot. <see cref="ArtifactSlot.Unknown"/> is no slot.</summary>
    void ClearSelection(ArtifactSlot newSlot)
    {
        _artifactsStorage.SetSelectedSlot(newSlot, itemInSlot: null);
        Highlighted = null;
        _cacheDataController.AddCacheData(UIConst.OLD_SELECTED_ITEM_CACHE_NAME, data: null);
    }

    /// <summary>
    /// Updates <see cref="ArtifactSlotData.IsOtherArtifactUsed"/> in all slots. If it is true, the buttons for the
    /// details and the appearance of the equipped item are disabled.
    /// </summary>
    /// <param name="isSelecting">Whether the player is selecting an item. If not, the result is false.</param>
    void SetUsedArtifactStatus(bool isSelecting)
    {
        var selectedItem = Highlighted;
        foreach (var slot in currentUnit.ArtifactSlots.Values)
        {
            bool isOtherSlot = slot.Slot != SelectedSlot;
            bool isOtherItem = selectedItem != null && selectedItem.Uid != slot.OriginalArtifact?.Uid;
            slot.IsOtherArtifactUsed = isSelecting && (isOtherSlot || isOtherItem);
        }
    }

    // ---- the panel ----

    public void ShowInventory()
    {
        SetUsedArtifactStatus(isSelecting: true); // Updates the buttons for the equipped item.
        _isInventoryItemSelectedByPlayer = false;
        if (SelectedSlot == ArtifactSlot.Unknown)
        {
            SelectSlot(currentUnit.MainSlot);
            Raise(PROFILE_UPDATE_INVENTORY);
            Raise(PROFILE_UPDATE_UNIT);
        }
        Highlighted = EquippedItem;
        SetPanel(isOpen: true);
    }

    /// <param name="isDirectHide">True if the player has closed the panel without a change.</param>
    public void HideInventory(bool isDirectHide)
    {
        if (!isInventoryOpened)
            return;

        SetUsedArtifactStatus(isSelecting: false);
        ClearSelection(newSlot: ArtifactSlot.Unknown);

        SetNextWeapon(MainHandType);
        ResetPreview();
        PrepareModelAnimation();

        // If the gear has changed, the server's reply updates these; if the hero has changed, ChangeUnit does.
        if (isDirectHide)
        {
            ShowClassAndFaction();
            UpdateWeaponType(item: null);
        }
        SetPanel(isOpen: false);
        Raise(PROFILE_UPDATE_UNIT);
    }

    void CloseInventory() => HideInventory(isDirectHide: true);

    /// <summary>
    /// Slides the panel in or out. The targets are absolute positions, so an interrupted animation leaves no offset.
    /// </summary>
    void SetPanel(bool isOpen)
    {
        float open = isOpen ? 1 : 0;
        var spacing = _slotsLayout.Spacing with { Y = _closedSlotsSpacing - _slotsSpacingOffset * open };
        _panelSequence?.Kill();
        _panelSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .Insert(0, _allInventoryPart.SlideYTo(_allInventoryPart.Size.Y * open, _animationTime, Ease.OutQuad))
            .Insert(0, _slotsPart.SlideYTo(_closedSlotsY + _slotsPositionOffset * open, _animationTime, Ease.OutQuad))
            .Insert(0, _inventoryInnerObject.FadeTo(open, _animationTime, Ease.OutQuad))
            .Insert(
                0,
                Tween.To(
                    () => _slotsLayout.Spacing,
                    value => _slotsLayout.Spacing = value,
                    spacing,
                    _animationTime,
                    Ease.OutQuad
                )
            );
        SelectRotationArea(isOpen);
        isInventoryOpened = isOpen;
        Raise(isOpen ? PROFILE_INVENTORY_OPENED : PROFILE_INVENTORY_CLOSED);
    }

    /// <summary>
    /// Moves the open panel back into view, because a change between portrait and landscape format resets its position.
    /// </summary>
    protected override void RectChanged() => Clock.NextFrame(KeepPanelOpen, this);

    void KeepPanelOpen()
    {
        if (!isInventoryOpened)
            return;

        _panelSequence?.Kill(complete: true);
        _allInventoryPart.AnchoredPosition = _allInventoryPart.AnchoredPosition with { Y = _allInventoryPart.Size.Y };
    }

    void SelectRotationArea(bool isOpen)
    {
        _heroRotateRectInventoryHidden.SetActive(!isOpen);
        _heroRotateRectInventoryShowed.SetActive(isOpen);
    }

    void ScrollToCurrentItem()
    {
        if (Highlighted is not { } item)
            return;
        int index = FindItemIndex(item);
        if (index >= 0)
            _inventoryCarousel.ScrollToElement(item, index, isInstant: false);
    }

    int FindItemIndex(ItemArtifact item) =>
        _artifactsStorage.GetArtifactsBySlot.FindIndex(listed => listed.Uid == item.Uid);

    public void OpenEquippedArtifactProfile()
    {
        object worn = _cacheDataController.GetData(UIConst.OLD_SELECTED_ITEM_CACHE_NAME);
        _cacheDataController.AddCacheData(UIConst.SELECTED_ITEM_CACHE_NAME, worn);
        Raise(OPEN_ARTIFACT_PROFILE);
    }

    /// <summary>
    /// Opens the craft screen with the best recipe for the empty slot. Learned recipes come first, then suitable items,
    /// then recipes that the player can afford.
    /// </summary>
    public void OpenCraftUI()
    {
        var recipe = _craftStorage
            .GetRecipesForSlot(SelectedSlot)
            .OrderByDescending(recipe => recipe.IsRequirementsComplete)
            .ThenBy(recipe => _artifactsStorage.GetSuitabilityRank((ItemArtifact)recipe.MainItemResult))
            .ThenByDescending(recipe => recipe.IsAffordable)
            .FirstOrDefault();

        _craftStorage.SetMergeMode(isMergeModeActive: false);
        _craftStorage.SelectTargetRecipe(recipe?.ItemId);
        Raise(SHOW_CRAFT_SCREEN_NODE);
    }

    /// <summary>Opens the quest book, where a reward for the empty slot can be collected.</summary>
    public void OpenQuestReward()
    {
        _questData.SelectStory();
        Raise(SHOW_QUEST_SCREEN_NODE);
    }

    // ---- another hero ----

    public void NextUnit() => Step(1);

    public void PrevUnit() => Step(-1);

    void Step(int direction)
    {
        var heroes = _unitStorage.BattleUnits;
        int index = _unitStorage.GetNextUnitIndex(heroes.IndexOf(currentUnit), direction, isCanOverlap: true);
        ChangeUnit(heroes[index]);
    }

    void ChangeUnit(BaseUnit unit)
    {
        if (isInventoryOpened)
        {
            SetUsedArtifactStatus(isSelecting: false);
            ResetPreview();
        }

        currentUnit = unit;
        bool hasSelectedSlot = unit.ArtifactSlots.GetValueOrDefault(SelectedSlot) is { IsAvailable: true };
        if (!hasSelectedSlot)
            HideInventory(isDirectHide: false);

        SetNextWeapon(MainHandType, isPresented: true);
        _cacheDataController.AddCacheData(UIConst.SELECTED_UNIT_CACHE_NAME, unit);
        bool isPreviewRequested = UpdateArtifact();

        if (_cacheDataController.GetData<ArtifactSlotData>(UIConst.SELECTED_SLOT) is { IsTutorialLock: true })
            HideInventory(isDirectHide: false);
        if (isInventoryOpened)
            SetUsedArtifactStatus(isSelecting: true);

        // The reply to the request updates the model.
        if (!isInventoryOpened || !isPreviewRequested)
        {
            PrepareModelAnimation();
            Raise(PROFILE_UPDATE_UNIT);
        }

        ScrollToCurrentItem();
        _profileSceneController.SetHeroRotationToDefault(animated: true);
        ShowFlag();
        Raise(HERO_CHANGED);
    }
}
