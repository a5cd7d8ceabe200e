namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.DevTools;
using Korvo.Engine;

/// <summary>Lets the testers' tools work on a realm for tests, and takes them out of the game on every other.</summary>
public sealed class UpdateCheatsTask(
    GameMessenger gameMessenger,
    SpecialReactiveProperty<EnvironmentType> realmType,
    SpecialReactiveProperty<QAConsole> console
) : BaseTask(gameMessenger)
{
    public override void Start()
    {
        base.Start();
        if (realmType.HasValue && realmType.Value != EnvironmentType.prod)
        {
            console.Value.OrNull()?.IsCheatsWork = true;
        }
        else
        {
            console.Value.OrNull()?.Object.Destroy();
            foreach (var menu in SceneObject.FindAll<CheatUI>())
                menu.Object.Destroy();
        }
        TaskComplete();
    }
}
