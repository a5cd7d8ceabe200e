namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>
/// For a scene that has screens and a navigation of its own: the project's services never learn of its canvas.
/// </summary>
[Unused]
public sealed class LoadingSceneInstaller : SceneInstaller
{
    ContentReference _loadingGraph;

    public override void Install(Container container)
    {
        container.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).Lazy();
        base.Install(container);
    }

    protected override void CanvasReady()
    {
        Make(_loadingGraph, null);
        base.CanvasReady();
    }
}
