namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Binds effects for auras that are missing in the configuration.</summary>
public sealed class MockInstaller : IInstaller
{
    public void Install(Container container) =>
        container.BindInstance<List<AuraFxDto>>([new() { AuraId = "blood", VfxAddress = "blood" }]);
}
