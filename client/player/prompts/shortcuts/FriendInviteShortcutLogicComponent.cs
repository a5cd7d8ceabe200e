namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;

/// <summary>Inviting friends, some time after the player has seen it.</summary>
public sealed class FriendInviteShortcutLogicComponent : AbstractShortcutLogicComponent
{
    TimeoutsStorage _timeouts;

    [Inject] void Construct(TimeoutsStorage timeouts) => _timeouts = timeouts;

    public override bool IsShortcutCanBeShowed() => _timeouts.IsEnded(TimeoutType.RefferalsShortcut);
}
