/*
 * Waits one frame, then reads the scene that another task received from the server, so Init must
 * be called before Start and that task must have finished.
 */
namespace Korvo.Tasks;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Enables battles. If the player has left the game during a battle, returns him to it.</summary>
public sealed class InitBattleStarterTask(GameMessenger gameMessenger, BattleStarterController battleStarter)
    : BaseTask(gameMessenger)
{
    ReceiveInitialSceneTask _receiveInitialSceneTask;

    public InitBattleStarterTask Init(ReceiveInitialSceneTask receiveInitialSceneTask)
    {
        _receiveInitialSceneTask = receiveInitialSceneTask;
        return this;
    }

    public override void Start()
    {
        base.Start();
        Clock.NextFrame(() =>
        {
            // Comes before the flag is set, so that code reacting to the flag finds the wait
            // already requested.
            if (_receiveInitialSceneTask.InitialGameScene == GameScene.BATTLE)
                battleStarter.WaitForInitialBattleStart();
            battleStarter.IsInited.Value = true;
            TaskComplete();
        });
    }
}
