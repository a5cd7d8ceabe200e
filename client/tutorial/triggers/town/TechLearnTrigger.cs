namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Fires when research of one of these technologies has started, or of any if the list is empty.</summary>
[Unused]
public sealed class TechLearnTrigger : SignalTrigger<TechnologyLearnSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<List<string>> Technologies;

    protected override void Definition()
    {
        base.Definition();
        Technologies = ValueInput<List<string>>(nameof(Technologies), []);
    }

    protected override bool IsTriggered(TechnologyLearnSignal signal)
    {
        var technologies = _flow.GetValue(Technologies);
        return technologies == null || technologies.Count == 0 || technologies.Contains(signal.Tech);
    }
}
