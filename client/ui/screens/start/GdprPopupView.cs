/*
 * Shows four texts supplied through SetData and hides once the player has confirmed. OkButton does
 * not close the window itself: it raises a UI message, and the window's own subscription hides it,
 * so other subscribers can react to the same confirmation.
 */
namespace Korvo.UI.Screens;

using Korvo.Engine;
using Korvo.Extensions;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Asks the player to accept the terms before he plays for the first time.</summary>
public sealed class GdprPopupView : BaseWindow
{
    const string GDPR_CONFIRM = "GDPRConfirm";

    [Authored]
    UniversalTextComponent _title;

    [Authored]
    UniversalTextComponent _ageConfirmText;

    [Authored]
    UniversalTextComponent _privacyPolicyText;

    [Authored]
    UniversalTextComponent _userAgreementText;

    /// <summary>
    /// AddTo ties the subscription to this object, which is why there is no matching unsubscribe
    /// here.
    /// </summary>
    [Inject]
    void Construct(UIMessenger uiMessenger) => uiMessenger.Subscribe(GDPR_CONFIRM, OnConfirmClick).AddTo(Object);

    public void SetData(string title, string ageConfirmText, string privacyPolicyText, string userAgreementText)
    {
        _title.SetText(title);
        _ageConfirmText.SetText(ageConfirmText);
        _privacyPolicyText.SetText(privacyPolicyText);
        _userAgreementText.SetText(userAgreementText);
    }

    public void OkButton() => Raise(GDPR_CONFIRM);

    void OnConfirmClick(UIMessage message) => _uiView.Hide(instant: true);
}
