namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Stands in the place of a button whose price the player cannot pay: tells him how to come by what is missing, and offers the way to the shop.
/// </summary>
public sealed class TooDearButton : Component
{
    /// <summary>Closes the popup first; the screen below opens the shop.</summary>
    [Authored("inPopup")] bool _isInPopup;
    UIMessenger _uiMessenger;

    [Inject] void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    protected override void Created() => Get<Button>().Clicked += () => DialogWindow.Instance.ShowNotEnoughResourcesError(
        "dialogue.no_resources_title", "building.too_dear_text", GoToShop, null, UIConst.SHOP_CATEGORY_CURRENCY_ID);

    void GoToShop()
    {
        _uiMessenger.RaiseEvent(new UIMessage(_isInPopup ? NEED_GO_TO_SHOP : SHOW_SHOP_SCREEN_VIEW));
        if (_isInPopup) GameEventMessage.SendBack(Object);
    }
}
