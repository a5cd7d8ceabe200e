/*
 * Resolves a window name through the transforms controller when the output is evaluated, and logs
 * a failed lookup with the runner's name.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;

/// <summary>Returns an open window. Scripts can write just the name of the window.</summary>
public sealed class GetScreenObject : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.View)]
    ValueInput<string> ScreenName;
    TransformsController _transformsController;

    [Inject]
    void Constructor(TransformsController transformsController) => _transformsController = transformsController;

    protected override void Definition()
    {
        ScreenName = ValueInput(nameof(ScreenName), "");
        CreateInjectedOutput(
            "Object",
            flow =>
            {
                string name = flow.GetValue(ScreenName);
                var window = _transformsController.GetView(name);
                // The error does not end the call: the failed result is still passed on, so
                // whatever reads the output must cope with a missing window.
                if (!window)
                    VantorLog.LogError(LogCategory.TUTORIAL, $"Tutor {flow.Runner.Name} Cannot find screen {name}");
                return window;
            }
        );
    }
}
