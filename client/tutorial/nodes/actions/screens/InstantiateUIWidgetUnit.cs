/*
 * Asks the resource manager to create the widget with the given name under the transform of an
 * object in the scene. The result of that call is not kept, so the script gets no reference to the
 * widget from this step.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Adds a widget to an object on the screen. The script does not wait until it is loaded.</summary>
[Unused]
public sealed class InstantiateUIWidgetUnit : TutorialUnit
{
    [RefersTo(RefersToAttribute.Address)]
    ValueInput<string> WidgetName;
    ValueInput<SceneObject> InstantiateInto;

    protected override void Definition()
    {
        base.Definition();
        WidgetName = ValueInput(nameof(WidgetName), "");
        InstantiateInto = ValueInput<SceneObject>(nameof(InstantiateInto));
    }

    protected override void InnerAction()
    {
        var parent = _flow.GetValue(InstantiateInto).OrNull();
        if (parent == null)
        {
            // The parent is checked before anything is requested, so no widget is created without
            // one. The entry names this class but not the script.
            VantorLog.LogError(LogCategory.TUTORIAL, "Cannot find parent game object in " + GetType().Name);
            return;
        }

        var placement = new InstantiationParameters(parent.Transform);
        ResourceManager.Instance.Instantiate(_flow.GetValue(WidgetName), placement);
    }
}
