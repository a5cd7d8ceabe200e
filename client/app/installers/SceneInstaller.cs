namespace Korvo.App;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Presentation;

/// <summary>
/// Brings a scene its canvas, and after it the marker that tells that the scene is ready. Either may be left out.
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
        Clock.Next(MakeCanvas, this); // Both are injected, so they wait until the services of the scene work.
    }

    protected virtual void CanvasReady() => Make(_sceneLoadCompleted, Transform);

    /// <summary>What is made is given back with this object. Null if nothing is named.</summary>
    protected ResourceTask<SceneObject> Make(ContentReference template, Transform parent) =>
        template.IsContentReferenceCorrect()
            ? ResourceManager.Instance.Instantiate(template, new(parent)).AddTo(Object)
            : null;

    void MakeCanvas()
    {
        if (Make(_sceneCanvas, Transform) is { } canvas)
            canvas.OnLoadComplete += CanvasMade;
        else
            CanvasReady();
    }

    void CanvasMade(ResourceTask<SceneObject> task)
    {
        if (!IsAlive)
            return;
        if (task.Handle.Result is { } canvas)
        {
            canvas.Transform.SetParent(null);
            Scenes.Move(canvas, Object.Scene);
        }
        CanvasReady();
    }
}
