/*
 * Reads the realm type once in Start, so the task must run after the realm is known.
 */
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
        // An unknown realm counts as production, so that the tools are removed rather than left to
        // players.
        bool isTestRealm = realmType.HasValue && realmType.Value != EnvironmentType.prod;
        if (isTestRealm)
        {
            // The console is optional. Without it, the task still completes.
            if (console.Value)
                console.Value.IsCheatsWork = true;
        }
        else
        {
            if (console.Value)
                console.Value.Object.Destroy();
            foreach (var menu in SceneObject.FindActiveComponents<CheatUI>())
                menu.Object.Destroy();
        }
        TaskComplete();
    }
}
