/*
 * Turns the progress of a battle scene into UI messages that carry the scene's name. One frame
 * after the start it reports that the scene is loaded; the message that it can be shown follows
 * half a second after BATTLE_READY.
 */
namespace Korvo.SceneManagment;

using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Reports that a battle's scene is loaded, and later that it can be shown. The server decides when that is.
/// </summary>
public sealed class BattleSceneLoadCompleted : Component
{
    const double SecondsAfterReady = 0.5;

    UIMessenger _uiMessenger;
    BattleInviteCallbackModel _inviteCallbackModel;

    [Inject]
    void Construct(UIMessenger uiMessenger, BattleInviteCallbackModel inviteCallbackModel)
    {
        _uiMessenger = uiMessenger;
        _inviteCallbackModel = inviteCallbackModel;
        uiMessenger.Subscribe(UIEvents.UIEventsName.BATTLE_READY, BattleReady).AddTo(Object);
    }

    protected override void Started() =>
        Clock.NextFrame(
            () =>
            {
                Raise(GameEvents.BATTLE_SCENE_LOAD_COMPLETE);
                // A replay does not wait for BATTLE_READY, so both messages go out in the same
                // frame, in this order.
                if (_inviteCallbackModel.Type == BattleType.replay)
                    Raise(GameEvents.SCENE_LOAD_COMPLETE);
            },
            this
        );

    void BattleReady(UIMessage message) =>
        Clock.After(SecondsAfterReady, () => Raise(GameEvents.SCENE_LOAD_COMPLETE), this);

    void Raise(string message) => _uiMessenger.RaiseEvent(new UIMessage(message, Object.Scene.Name));
}
