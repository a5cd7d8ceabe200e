namespace Korvo.App;

using Korvo.Core;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Binds its own canvas property, so that the project's services do not use this scene's canvas.</summary>
[Unused]
public sealed class LoadingSceneInstaller : SceneInstaller
{
    ContentReference _loadingGraph;

    public override void Install(Container container)
    {
        container.Bind<SpecialReactiveProperty<SceneCanvas>>(_ => new()).Lazy();
        base.Install(container);
    }

    protected override void OnCanvasReady()
    {
        Instantiate(_loadingGraph, parent: null);
        base.OnCanvasReady();
    }
}
