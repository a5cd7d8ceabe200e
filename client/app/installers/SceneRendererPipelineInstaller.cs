namespace Korvo.App;

using Korvo.Engine;

/// <summary>Binds the renderer settings, for scenes with a 3D world.</summary>
public sealed class SceneRendererPipelineInstaller : Component, IInstaller
{
    public void Install(Container container) => container.Bind<RendererSettingsController>().WithInterfaces();
}
