namespace Korvo.App;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;

/// <summary>
/// Binds the camera of a scene. Can also create the scene's canvas and then the object that reports that the scene is
/// ready, but the current scenes contain both.
/// </summary>
public class SceneInstaller : Component, IInstaller
{
    [Unused, Optional]
    ContentReference _sceneCanvas;

    [Unused, Optional]
    ContentReference _sceneLoadCompleted;

    public virtual void Install(Container container)
    {
        container.Bind<MainCameraController>().WithInterfaces();
        Clock.NextFrame(CreateCanvas, this); // Waits one frame, because the canvas needs the scene's services.
    }

    protected virtual void OnCanvasReady() => Instantiate(_sceneLoadCompleted, Transform);

    /// <summary>
    /// Creates an object, which is released with this component. Returns null if the reference is empty.
    /// </summary>
    protected ResourceTask<SceneObject> Instantiate(ContentReference template, Transform parent) =>
        template.IsContentReferenceCorrect()
            ? ResourceManager.Instance.Instantiate(template, new(parent)).AddTo(Object)
            : null;

    void CreateCanvas()
    {
        if (Instantiate(_sceneCanvas, Transform) is { } canvas)
            canvas.OnLoadComplete += OnCanvasCreated;
        else
            OnCanvasReady();
    }

    void OnCanvasCreated(ResourceTask<SceneObject> task)
    {
        if (!IsAlive)
            return;
        if (task.Handle.Result is { } canvas)
        {
            canvas.Transform.SetParent(null); // It was only a child to get the services of this scene.
            Scenes.MoveObject(canvas, Object.Scene);
        }
        OnCanvasReady();
    }
}
