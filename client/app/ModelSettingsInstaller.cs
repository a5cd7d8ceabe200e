namespace Korvo.App;

using Korvo.Engine;

/// <summary>For project services that need downloaded content. There are none yet.</summary>
public sealed class ModelSettingsInstaller : IInstaller
{
    public void Install(Container container) { }
}
