namespace Korvo.App;

using Korvo.Engine;

/// <summary>For places that draw the world.</summary>
public sealed class SceneRendererPipelineInstaller : Component, IInstaller
{
    public void Install(Container container) => container.Bind<RendererSettingsController>().WithInterfaces();
}
