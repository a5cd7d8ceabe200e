namespace Korvo.UI.Windows;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Spells;
using Korvo.GameInput.Raycast;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Lets the player choose the spells for his battles. He drags them from the list to a slot, between slots, and back.
/// </summary>
public sealed class SpellsScreenWindow : BaseWindow
{
    [Authored("deck")]
    PrefabsDataView _deckSpawner;

    /// <summary>The list of spells. A spell that is dropped on it is removed from its slot.</summary>
    [Authored("list")]
    DragSourceWidget _spellsSoruce;

    [Authored("above")]
    Transform _tempDragTransform;

    [Authored("perPage")]
    int _numberOfItemsPerPage = 10;

    [Authored("points")]
    List<SceneObject> _pagePoints = [];

    [Authored("activePoints")]
    List<SceneObject> _pagePointsActive = [];

    readonly List<SpellsScreenSlotWidget> _slots = [];

    /// <summary>The slot over which a spell is being dragged in this frame.</summary>
    SpellsScreenSlotWidget _slotHover;

    /// <summary>The slot that is highlighted.</summary>
    SpellsScreenSlotWidget _prevHoverSlot;

    bool _playerSpellDraged;
    SpellsScreenModel _model;
    SpellStorage _spellStorage;
    CacheDataController _cacheDataController;
    CraftStorage _craftStorage;

    [Inject]
    void Construct(
        SpellsScreenModel model,
        SpellStorage spellStorage,
        CacheDataController cacheDataController,
        CraftStorage craftStorage
    )
    {
        _model = model;
        _spellStorage = spellStorage;
        _cacheDataController = cacheDataController;
        _craftStorage = craftStorage;
        _model.PageSize = _numberOfItemsPerPage;
    }

    public override void PrepareShow()
    {
        base.PrepareShow();
        _deckSpawner.OnObjectAdded += DeckSlotAdded;
        RunWhenHidden(() => _deckSpawner.OnObjectAdded -= DeckSlotAdded);
        _deckSpawner.OnObjectRemoved += DeckSlotRemoved;
        RunWhenHidden(() => _deckSpawner.OnObjectRemoved -= DeckSlotRemoved);
        _spellsSoruce.OnDrop += DropOnSpells;
        RunWhenHidden(() => _spellsSoruce.OnDrop -= DropOnSpells);
        _spellStorage.CreateSpellItems();
        _spellStorage.SelectDefault();
    }

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // Unlike the handlers for Subscribe, this one needs the message itself.
        DisposeWhenHidden(_uiMessenger.Subscribe(SPELL_SELECTED, PointerOverSlot));
        Subscribe(SHOW_SPELL_CRAFT, ShowSpellCraft);
        UpdatePagePoints();
    }

    public void UpdateView()
    {
        GetComponent<ContextDataViewModel>().ExecuteUpdate();
        UpdatePagePoints();
    }

    public void IncreasePage() => ChangePage(_model.CurrentPageNumber < _model.MaxPageNumber - 1 ? 1 : 0);

    public void DecreasePage() => ChangePage(_model.CurrentPageNumber > 0 ? -1 : 0);

    void ChangePage(int pages)
    {
        _model.CurrentPageNumber += pages;
        UpdateView();
    }

    /// <summary>Updates the dots below the list. The last dot always represents the last page.</summary>
    void UpdatePagePoints()
    {
        int pages = _model.MaxPageNumber;
        int current = _model.CurrentPageNumber;

        for (int i = 0; i < _pagePoints.Count; i++)
        {
            bool isUsed = i == 0 || i == _pagePoints.Count - 1 || i < pages - 1;
            _pagePoints[i].SetActive(pages > 1 && isUsed);
        }

        bool isOnLastPage = current == pages - 1;
        for (int i = 0; i < _pagePointsActive.Count; i++)
        {
            bool isCurrent = isOnLastPage ? i == _pagePointsActive.Count - 1 : i == current && pages > 1;
            _pagePointsActive[i].SetActive(isCurrent);
        }
    }

    // ---- selecting and dragging ----

    /// <summary>Selects the spell or slot that the player has pressed. A drag may begin with the same press.</summary>
    void PointerOverSlot(UIMessage message)
    {
        _playerSpellDraged = true;
        var source = message.GameEventMessage?.Source;
        object pressed = source.OrNull()?.GetComponentInParent<SubDataViewModel>()?.Object;
        bool isInDeck = source.OrNull()?.GetComponentInParent<PrefabsDataView>() == _deckSpawner;
        switch (pressed)
        {
            case SpellItem spell when isInDeck:
                _spellStorage.SetSelectedSlot(spell.SlotIndex);
                break;
            case SpellSlotItem slot when isInDeck:
                _spellStorage.SetSelectedSlot(slot.SlotDto.Pos);
                break;
            case SpellItem spell:
                _spellStorage.SetSelectedSpell(spell);
                break;
        }
        UpdateView();
    }

    void DeckSlotAdded(int index, SceneObject slot)
    {
        var widget = slot.GetComponent<SpellsScreenSlotWidget>();
        if (widget == null)
            return;

        if (widget.DragSourceWidget is { } area)
        {
            area.OnDrop += dropped => AddSpellToSlot(widget, dropped);
            area.OnHover += hit => UpdateHoveredSlot(widget, hit);
            area.SetTempDragTransform(_tempDragTransform);
        }
        _slots.Add(widget);
    }

    void DeckSlotRemoved(int index, SceneObject slot) => _slots.Remove(slot.GetComponent<SpellsScreenSlotWidget>());

    void UpdateHoveredSlot(SpellsScreenSlotWidget widget, RaycastObj hit)
    {
        if (hit != null)
            _slotHover = widget;
    }

    void AddSpellToSlot(SpellsScreenSlotWidget widget, object dropped)
    {
        if (dropped is SpellItem spell && FindTargetSlot(widget) is { } target)
            _spellStorage.AddSpellToSlot(target, spell);
        UpdateView();
    }

    void DropOnSpells(object dropped)
    {
        if (dropped is SpellItem spell)
            _spellStorage.RemoveSpellFromSlot(spell, isNeedSaveDeck: true);
        UpdateView();
    }

    /// <summary>
    /// Returns the slot for a spell that is dropped on this widget: the widget's own slot or, if that is locked, the
    /// first free one. This slot is also highlighted during the drag.
    /// </summary>
    SpellSlotItem FindTargetSlot(SpellsScreenSlotWidget widget) =>
        widget.SubDataViewModel.Object is SpellSlotItem { IsSlotLocked: false } slot
            ? slot
            : _spellStorage.GetFirstFreeSlot();

    protected override void LateFrame()
    {
        base.LateFrame();
        bool isOverSlot = _slotHover;
        bool isAnyHighlighted = _prevHoverSlot is not null;
        if (isOverSlot || isAnyHighlighted)
        {
            var target = _playerSpellDraged && isOverSlot ? FindTargetSlot(_slotHover) : null;
            HighlightSlot(target);
        }

        // While a spell is over a slot, UpdateHoveredSlot sets this again in each frame.
        _slotHover = null;
    }

    void HighlightSlot(SpellSlotItem target)
    {
        var slot = target == null ? null : _slots.Find(widget => widget.SubDataViewModel.Object == target);
        if (slot == _prevHoverSlot)
            return;

        _prevHoverSlot.OrNull()?.SetHover(isHover: false);
        slot?.SetHover(isHover: true);
        _prevHoverSlot = slot;
    }

    // ---- recipe ----

    void ShowSpellCraft()
    {
        if (_model.CurrentSpell is { } spell)
        {
            var recipe = _craftStorage
                .AllNonZeroBuildings.SelectMany(building => building.CraftData.CraftItems.Values)
                .FirstOrDefault(recipe => recipe.IsResultItemSpell && recipe.MainItemResult.ItemId == spell.ItemId);
            if (recipe == null)
                return;

            _craftStorage.SelectTargetRecipe(recipe.ItemId);
        }
        else if (_craftStorage.GetCraftBuildingData(HousesConst.LABORATORY_HOUSE) is { } laboratory)
        {
            _craftStorage.SetMergeMode(isMergeModeActive: false);
            _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME, laboratory);
        }

        Raise(SHOW_CRAFT_SCREEN_NODE);
    }
}
