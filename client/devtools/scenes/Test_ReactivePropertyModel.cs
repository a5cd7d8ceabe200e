namespace Korvo.DevTools;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Logging;

/// <summary>Increases a reactive property every second, and logs each change.</summary>
public sealed class Test_ReactivePropertyModel : Component
{
    public SpecialReactiveProperty<int> Health { get; } = new(5);

    protected override void Started()
    {
        Clock.Every(1, () => Health.Value++, this);
        Health.Subscribe(health => EngineConsole.Write($"Test_ReactivePropertyModel Health {health}")).AddTo(Object);
    }
}
