/*
 * Raises SCENE_LOAD_COMPLETE, the event that the task chain of a scene change waits for, with the
 * scene's name one frame after the component starts.
 */
namespace Korvo.SceneManagment;

using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Reports that its scene is loaded.</summary>
public sealed class SceneLoadCompleted : Component
{
    UIMessenger _uiMessenger;

    [Inject]
    void Construct(UIMessenger uiMessenger) => _uiMessenger = uiMessenger;

    protected override void Started() =>
        Clock.NextFrame(
            () => _uiMessenger.RaiseEvent(new UIMessage(GameEvents.SCENE_LOAD_COMPLETE, Object.Scene.Name)),
            this
        );
}
