namespace Korvo.App;

using Korvo.Engine;

/// <summary>Binds project services that need downloaded content. Currently, there are no such services.</summary>
public sealed class ModelSettingsInstaller : IInstaller
{
    public void Install(Container container) { }
}
