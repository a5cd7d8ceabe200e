namespace Korvo.UI.Widgets;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The card of a spell during a fight. It is chosen by the press and not by the click, so that one movement can draw a
/// spell out of it onto the field; only a click puts it away, for a press may begin the next drag, and not the second
/// one of a double click. One that cannot be cast now stays where it is.
/// </summary>
public sealed class SpellCardView : Component, IPointerDown, IPointerClick
{
    /// <summary>
    /// The cards come where the player was just reaching for his heroes. Until he can know better, his hand means those.
    /// </summary>
    const double TimeToRead = 1;

    [Authored("model")]
    SubDataViewModel _model;

    [Authored("held")]
    SceneObject _held;
    bool _wasChosen;
    double _seenSince;
    CacheDataController _cacheDataController;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(CacheDataController cacheDataController, UIMessenger uiMessenger)
    {
        _cacheDataController = cacheDataController;
        _uiMessenger = uiMessenger;
    }

    SpellDeckSlotModel Card => _model.Object as SpellDeckSlotModel;

    bool IsChosen => _held.ActiveSelf;

    /// <summary>It has been seen long enough to be meant.</summary>
    public bool IsReady => UiInput.SeenTime - _seenSince >= TimeToRead;

    public void OnPointerDown(PointerEvent e)
    {
        _wasChosen = IsChosen;
        if (!_wasChosen && IsReady)
            Choose(Card is { IsCanCast.Value: true, IsUsed.Value: false, AvailableCount: > 0 } card ? card : null);
    }

    /// <summary>The world hears of the release after the interface, and may have put the card away by then.</summary>
    public void OnPointerClick(PointerEvent e)
    {
        if (_wasChosen && !UiInput.IsDoubleClick)
            Clock.Next(
                () =>
                {
                    if (IsChosen)
                        Choose(Card);
                },
                this
            );
    }

    /// <summary>The same one again, or none, puts the chosen one away: a drag throws whatever spell is chosen.</summary>
    void Choose(SpellDeckSlotModel card)
    {
        _cacheDataController.AddCacheData(UIConst.SELECTED_SPELL_CACHE_NAME, card);
        _uiMessenger.Raise(UIEvents.UIEventsName.BATTLE_SELECT_SLOT);
    }

    protected override void OnEnabled()
    {
        _seenSince = UiInput.SeenTime;
        _cacheDataController.SubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, ShowChoice);
        ShowChoice(UIConst.SELECTED_SPELL_CACHE_NAME, _cacheDataController.GetData(UIConst.SELECTED_SPELL_CACHE_NAME));
    }

    protected override void OnDisabled() =>
        _cacheDataController.UnsubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, ShowChoice);

    void ShowChoice(string cacheName, object chosen) => _held.SetActive(chosen != null && chosen == Card);
}
