/*
 * Shows the shortcut for inviting friends only after its timeout has ended, and asks a question
 * before the message that opens the referrals popup is raised. Both steps use services that
 * Construct receives, so the injection must come first.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>The shortcut for inviting friends. The player can hide it for a while.</summary>
public sealed class FriendInviteShortcutLogicComponent : AbstractShortcutLogicComponent
{
    const string OpenLink = "ShowRefferalsPopup";

    TimeoutsStorage _timeouts;
    TimeoutedPopupsHandler _questions;
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(TimeoutsStorage timeouts, TimeoutedPopupsHandler questions, UIMessenger uiMessenger)
    {
        _timeouts = timeouts;
        _questions = questions;
        _uiMessenger = uiMessenger;
    }

    public override bool IsShortcutCanBeShowed() => _timeouts.IsEnded(TimeoutType.RefferalsShortcut);

    void Ask() =>
        _questions.TryShowTimeoutPopup("referrals.question", () => _uiMessenger.Raise(OpenLink), onCancel: null);
}
