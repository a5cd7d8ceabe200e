namespace Korvo.App;

using Korvo.Engine;

/// <summary>The place for project services that need downloaded content to exist. There are none yet.</summary>
public sealed class ModelSettingsInstaller : IInstaller
{
    public void Install(Container container) { }
}
