namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Waits until the server has sent whether the player is in the city or in a battle.</summary>
public sealed class ReceiveInitialSceneTask(GameMessenger gameMessenger, InitialGameScene initialGameScene)
    : BaseTask(gameMessenger)
{
    public GameScene InitialGameScene => initialGameScene.GameScene.Value;

    protected override double TimeoutInSeconds => 60;

    public override void Start()
    {
        base.Start();
        initialGameScene.GameScene.Subscribe(OnSceneReceived);
    }

    public override void Dispose()
    {
        base.Dispose();
        initialGameScene.GameScene.Unsubscribe(OnSceneReceived);
    }

    void OnSceneReceived(GameScene scene)
    {
        if (scene != GameScene.NONE)
            TaskComplete();
    }
}
