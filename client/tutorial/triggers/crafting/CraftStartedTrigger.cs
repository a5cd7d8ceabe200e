/*
 * Checks whether the id of the started craft is in the list from the script.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>Fires when one of these crafts has started.</summary>
[Unused]
public sealed class CraftStartedTrigger : SignalTrigger<CraftStartedSignal>
{
    [RefersTo(RefersToAttribute.Id)]
    ValueInput<List<string>> CraftIds;

    protected override void Definition()
    {
        base.Definition();
        CraftIds = ValueInput<List<string>>(nameof(CraftIds), []);
    }

    /// <summary>
    /// A null list makes the left side null, so it matches nothing, just like the default empty
    /// list.
    /// </summary>
    protected override bool IsTriggered(CraftStartedSignal signal) =>
        _flow.GetValue(CraftIds)?.Contains(signal.CraftId) == true;
}
