namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// The tooltip that speeds up a craft: for free, with a time stone, or for rubies. It selects the most suitable stone
/// unless the player chooses another.
/// </summary>
public sealed class CraftSpeedUpDataView : AbstractDataView, IClosedByBack
{
    const float UPDATE_PERIOD = 1;
    const float SwapBodyWidth = 650;

    [Authored]
    SceneObject _backgroundInstant;

    [Authored]
    SceneObject _backgroundStandard;

    [Authored]
    SceneObject _iconRuby;

    [Authored]
    SceneObject _iconInstant;

    [Authored]
    SceneObject _iconItem;

    [Authored]
    SceneObject _buttonInstant;

    [Authored]
    SceneObject _buttonUseItem;

    [Authored]
    SceneObject _buttonGoToShop;

    [Authored]
    SceneObject _buttonSwap;

    [Authored]
    SceneObject _swapTooltip;

    [Authored]
    RectTransform _swapTooltipBody;

    [Authored]
    RectTransform _content;

    /// <summary>
    /// Closes the tooltip when the player taps beside it. This area lies below all controls, so that they still receive
    /// taps.
    /// </summary>
    [Authored("beside")]
    SceneObject _closeArea;
    Player _player;
    UIMessenger _uiMessenger;
    CraftController _craftController;
    CacheDataController _cacheDataController;
    GameMessenger _gameMessenger;
    TimeoutsStorage _timeoutsStorage;
    CompositeDisposable _whileShown = new();
    CraftSlot _craftSlot;
    ItemCraftBooster _selectedSpeedupItem;

    /// <summary>True if the player has chosen a stone or rubies himself.</summary>
    bool _speedupItemLocked;

    [Inject]
    void Construct(
        Player player,
        UIMessenger ui,
        CraftController crafts,
        CacheDataController cache,
        GameMessenger game,
        TimeoutsStorage timeouts
    )
    {
        _player = player;
        _uiMessenger = ui;
        _craftController = crafts;
        _cacheDataController = cache;
        _gameMessenger = game;
        _timeoutsStorage = timeouts;
    }

    ItemBase Price => _craftSlot.craftItem.SpeedUpCostInRubies;
    bool CanFinishForFree => Price is { ItemCount: < 1 };

    protected override void OnEnabled()
    {
        UpdatePosition();
        _speedupItemLocked = false;
        _swapTooltip.SetActive(false);
        ResetSubscriptions(ref _whileShown);
        _whileShown.Add(Clock.Every(UPDATE_PERIOD, Refresh, this));
        _whileShown.Add(_uiMessenger.Subscribe(UPDATE_CRAFT_SPEEDUP_TOOLTIP, SetBoosterItem));
        _closeArea.SetActive(true);
        _uiMessenger.Raise(SPEED_UP_TOOLTIP_SHOWED);
        Refresh(); // This may hide the tooltip again.
    }

    protected override void OnDisabled()
    {
        _whileShown.Dispose();
        _closeArea.SetActive(false);
        _uiMessenger.Raise(SPEED_UP_TOOLTIP_HIDDED);
    }

    /// <summary>Closes the list of stones or, if that is not open, the tooltip.</summary>
    public bool CloseByBack()
    {
        if (_swapTooltip.ActiveSelf)
            _swapTooltip.SetActive(false);
        else
            Object.SetActive(false);
        return true;
    }

    protected override void SetOutput(object obj)
    {
        // Ignores updates while the tooltip is closed. The window still sends them, for the slot that was shown last.
        if (obj is not CraftSlot slot || !Object.ActiveInHierarchy)
            return;
        _craftSlot = slot;
        UpdateUI();
    }

    /// <summary>Makes the tooltip and the list of stones open towards the middle of the screen.</summary>
    public void UpdatePosition()
    {
        bool isAtLeft = Transform.Position.X < 0;
        float x = isAtLeft ? 0 : -SwapBodyWidth;
        _swapTooltipBody.AnchoredPosition = _swapTooltipBody.AnchoredPosition with { X = x };
        _content.Pivot = new(isAtLeft ? 0 : 1, 1);
    }

    /// <summary>
    /// Returns the largest stone that does not finish the craft, or the smallest one if every stone would.
    /// </summary>
    public ItemCraftBooster GetBestItem()
    {
        var stones = _player.ArtifactsStorage.CraftSpeedupItems.OrderByDescending(stone => stone.Progress).ToList();
        return stones.Find(stone => _craftSlot.craftProgressData.TotalProgressNeed > GetProgressWith(stone))
            ?? stones.LastOrDefault();
    }

    public void ShowChoices() => _swapTooltip.SetActive(true);

    public void SetSpeedupRuby()
    {
        SelectStone(stone: null);
        UpdateUI();
    }

    public void SetBoosterItem(UIMessage message)
    {
        SelectStone(_cacheDataController.GetData<ItemCraftBooster>(UIConst.CRAFT_SELECTED_BOOSTER_CACHE_NAME));
        Refresh();
    }

    public void UseSpeedupItem()
    {
        if (
            _selectedSpeedupItem == null
            || _craftController.IsRequestsInProcess(_craftSlot.CraftUid)
            || CanFinishForFree
        )
            return;

        bool isOverflow = _craftSlot.craftProgressData.TotalProgressNeed < GetProgressWith(_selectedSpeedupItem);
        if (isOverflow)
            Object.SetActive(false); // Either the craft finishes now, or a popup opens.

        // The popup reads the slot and the stone from the cache, and raises the same signal if the player agrees.
        if (isOverflow && _timeoutsStorage.IsEnded(TimeoutType.TimeStoneWarning))
            _uiMessenger.Raise(SHOW_TIME_STONE_WARNING_POPUP);
        else
            _gameMessenger.RaiseEvent(new UseTimeStoneSignal(_craftSlot, _selectedSpeedupItem, isOverflow));
    }

    void Refresh() => _viewModel.ExecuteUpdate();

    float GetProgressWith(ItemCraftBooster stone) => _craftSlot.GetCurrentProgress() + stone.Progress;

    void SelectStone(ItemCraftBooster stone)
    {
        _speedupItemLocked = true;
        _selectedSpeedupItem = stone;
        _swapTooltip.SetActive(false);
    }

    void UpdateUI()
    {
        UpdatePosition();
        bool isGone = _player.CraftStorage.GetCraftSlot(_craftSlot.CraftUid) == null;
        if (isGone || _craftSlot.IsCanTakeResult || _craftSlot.IsInterrupted)
            Object.SetActive(false);

        if (CanFinishForFree)
        {
            ShowOption(_iconInstant, _buttonInstant, _backgroundStandard, canSwap: false);
            _swapTooltip.SetActive(false);
            return;
        }

        bool hasStones = UpdateStone();
        bool isAffordable = Price is { } price && _player.PlayerCurrencies.IsHave(price.ItemId, price.ItemCount);
        if (_selectedSpeedupItem != null)
            ShowOption(_iconItem, _buttonUseItem, _backgroundStandard, hasStones);
        else
            ShowOption(_iconRuby, isAffordable ? _buttonInstant : _buttonGoToShop, _backgroundInstant, hasStones);
    }

    /// <returns>Whether the player has any stones.</returns>
    bool UpdateStone()
    {
        if (_selectedSpeedupItem is { ItemCount: <= 0 })
        {
            _selectedSpeedupItem = null;
            _speedupItemLocked = false;
        }

        bool hasStones = _player.ArtifactsStorage.IsHaveCraftBooster();
        if (!hasStones)
        {
            _selectedSpeedupItem = null;
        }
        else if (!_speedupItemLocked)
        {
            _selectedSpeedupItem = GetBestItem();
            _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_BOOSTER_CACHE_NAME, _selectedSpeedupItem);
        }
        return hasStones;
    }

    // Parts that stay visible are not disabled in between, because a button would lose its pressed state.
    void ShowOption(SceneObject icon, SceneObject button, SceneObject background, bool canSwap)
    {
        ReadOnlySpan<SceneObject> parts =
        [
            _backgroundInstant,
            _backgroundStandard,
            _iconRuby,
            _iconInstant,
            _iconItem,
            _buttonInstant,
            _buttonUseItem,
            _buttonGoToShop,
        ];
        foreach (var part in parts)
            part.SetActive(part == icon || part == button || part == background);
        _buttonSwap.SetActive(canSwap);
    }
}
