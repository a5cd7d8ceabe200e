namespace Korvo.Tasks;

using Korvo.Const;
using Korvo.Core;
using Korvo.DevTools;
using Korvo.Engine;

/// <summary>Enables the tools for testers in test realms, and removes them in production.</summary>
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
            foreach (var menu in SceneObject.FindActiveComponents<CheatUI>())
                menu.Object.Destroy();
        }
        TaskComplete();
    }
}
