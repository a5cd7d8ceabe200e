namespace Korvo.Tasks;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>From now on battles may start. A player who left in the middle of one is led back into it.</summary>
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
        Clock.Next(() =>
        {
            if (_receiveInitialSceneTask.InitialGameScene == GameScene.BATTLE)
                battleStarter.WaitForInitialBattleStart();
            battleStarter.IsInited.Value = true;
            TaskComplete();
        });
    }
}
