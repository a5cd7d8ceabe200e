namespace Korvo.UI.Widgets;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// The card of a spell during a fight. It is chosen by the press and not by the click, so that one movement can draw a
/// spell out of it onto the field. One that cannot be cast now stays where it is.
/// </summary>
public sealed class SpellCardView : Component, IPointerDown
{
    [Authored("model")]
    SubDataViewModel _model;

    [Authored("held")]
    SceneObject _held;
    CacheDataController _cacheDataController;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(CacheDataController cacheDataController, UIMessenger uiMessenger)
    {
        _cacheDataController = cacheDataController;
        _uiMessenger = uiMessenger;
    }

    SpellDeckSlotModel Card => _model.Object as SpellDeckSlotModel;

    public void OnPointerDown(PointerEvent e)
    {
        if (Card is not { IsCanCast.Value: true, IsUsed.Value: false, AvailableCount: > 0 } card)
            return;
        _cacheDataController.AddCacheData(UIConst.SELECTED_SPELL_CACHE_NAME, card);
        _uiMessenger.Raise(UIEvents.UIEventsName.BATTLE_SELECT_SLOT);
    }

    protected override void OnEnabled()
    {
        _cacheDataController.SubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, ShowChoice);
        ShowChoice(UIConst.SELECTED_SPELL_CACHE_NAME, _cacheDataController.GetData(UIConst.SELECTED_SPELL_CACHE_NAME));
    }

    protected override void OnDisabled() =>
        _cacheDataController.UnsubscribeOnUpdate(UIConst.SELECTED_SPELL_CACHE_NAME, ShowChoice);

    void ShowChoice(string cacheName, object chosen) => _held.SetActive(chosen != null && chosen == Card);
}
