/*
 * Combines a window name and an object name into one query for the transforms controller, and logs
 * both names if the query finds nothing.
 */
namespace Korvo.Tutorial;

using Korvo.Engine;
using Korvo.Logging;
using Korvo.UI;

/// <summary>Returns a named object in an open window. Scripts can write "WINDOW/OBJECT".</summary>
public sealed class GetStaticObjectFromScreen : TutorialDataUnit
{
    [RefersTo(RefersToAttribute.View)]
    ValueInput<string> ScreenName;

    [RefersTo(RectObject.NameKind)]
    ValueInput<string> StaticObjectName;
    TransformsController _transformsController;

    [Inject]
    void Constructor(TransformsController transformsController) => _transformsController = transformsController;

    protected override void Definition()
    {
        ScreenName = ValueInput(nameof(ScreenName), "");
        // The input's key comes from nameof, so renaming the field also renames the input that
        // scripts refer to.
        StaticObjectName = ValueInput(nameof(StaticObjectName), "");
        CreateInjectedOutput(
            "Object",
            flow =>
            {
                string screen = flow.GetValue(ScreenName);
                string objectName = flow.GetValue(StaticObjectName);
                var found = _transformsController.GetTransform(new() { ViewName = screen, ObjectName = objectName });
                // A wrong window and a wrong object end in the same error, as there is only one
                // lookup. The empty result is still returned after logging.
                if (!found)
                    VantorLog.LogError(
                        LogCategory.TUTORIAL,
                        $"Tutor {flow.Runner.Name} Cannot find object {objectName} on screen {screen}"
                    );
                return found;
            }
        );
    }
}
