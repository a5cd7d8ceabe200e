/*
 * Accepts each NewHeroAddedSignal and keeps the hero's template id, which later steps of the
 * script can read from the output NewHeroTemplateId.
 */
namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has got a new hero.</summary>
[Unused]
public sealed class NewHeroAddedTrigger : SignalTrigger<NewHeroAddedSignal>
{
    string _newHeroId = "";

    protected override void Definition()
    {
        base.Definition();
        ValueOutput("NewHeroTemplateId", _ => _newHeroId);
    }

    protected override bool IsTriggered(NewHeroAddedSignal signal)
    {
        // Stays an empty string if the signal has no unit.
        _newHeroId = signal.NewUnit?.TemplateId ?? "";
        return true;
    }
}
