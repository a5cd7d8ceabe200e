namespace Korvo.UI.Widgets;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The card of a spell during a fight. A press selects it, so that the player can drag the spell onto the field in one
/// movement. Only a click deselects it, because a press may begin the next drag. The second click of a double click is
/// ignored, and a spell that cannot be cast now is not selected.
/// </summary>
public sealed class SpellCardView : Component, IPointerDown, IPointerClick
{
    /// <summary>
    /// Seconds for which a new card ignores presses. Before a fight, the heroes' cards are at the same position, so an
    /// early press was meant for a hero.
    /// </summary>
    const double MinVisibleTime = 1;

    [Authored("model")]
    SubDataViewModel _model;

    [Authored("held")]
    SceneObject _selectionFrame;
    bool _wasSelectedBeforePress;
    double _enabledAt;
    CacheDataController _cacheDataController;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(CacheDataController cacheDataController, UIMessenger uiMessenger)
    {
        _cacheDataController = cacheDataController;
        _uiMessenger = uiMessenger;
    }

    SpellDeckSlotModel Card => _model.Object as SpellDeckSlotModel;

    bool IsSelected => _selectionFrame.ActiveSelf;

    /// <summary>Whether the card has been visible long enough for a press to be meant for it.</summary>
    public bool IsReady => UiInput.VisibleTime - _enabledAt >= MinVisibleTime;

    public void OnPointerDown(PointerEvent e)
    {
        _wasSelectedBeforePress = IsSelected;
        if (_wasSelectedBeforePress || !IsReady)
            return;

        // A press on a spell that cannot be cast now still deselects the previous one.
        bool canCast = Card is { IsCanCast.Value: true, IsUsed.Value: false, AvailableCount: > 0 };
        ToggleSelection(canCast ? Card : null);
    }

    /// <summary>
    /// Deselects the card one frame later, because the release may have cast the spell and deselected it already.
    /// </summary>
    public void OnPointerClick(PointerEvent e)
    {
        if (_wasSelectedBeforePress && !UiInput.IsDoubleClick)
            Clock.NextFrame(
                () =>
                {
                    if (IsSelected)
                        ToggleSelection(Card);
                },
                this
            );
    }

    /// <summary>Selects a card, or deselects it if it was selected already. Null deselects any card.</summary>
    void ToggleSelection(SpellDeckSlotModel card)
    {
        _cacheDataController.AddCacheData(UIConst.SELECTED_SPELL_CACHE_NAME, card);
        _uiMessenger.Raise(UIEvents.UIEventsName.BATTLE_SELECT_SLOT);
    }

    protected override void OnEnabled()
    {
        _enabledAt = UiInput.VisibleTime;
        _cacheDataController.SubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, OnSelectionChanged);
        OnSelectionChanged(
            UIConst.SELECTED_SPELL_CACHE_NAME,
            _cacheDataController.GetData(UIConst.SELECTED_SPELL_CACHE_NAME)
        );
    }

    protected override void OnDisabled() =>
        _cacheDataController.UnsubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, OnSelectionChanged);

    void OnSelectionChanged(string cacheName, object chosen) =>
        _selectionFrame.SetActive(chosen != null && chosen == Card);
}
