namespace Korvo.App;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The effects of auras that no table names.</summary>
public sealed class MockInstaller : IInstaller
{
    public void Install(Container container) =>
        container.BindInstance<List<AuraFxDto>>([new() { AuraId = "blood", VfxAddress = "blood" }]);
}
