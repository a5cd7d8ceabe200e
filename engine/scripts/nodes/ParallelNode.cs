/*
 * Runs BranchStart in a new Flow on the same runner, then returns "exit" so the calling flow
 * continues.
 */
namespace Korvo.Engine;

/// <summary>Starts steps that run in parallel with the following ones.</summary>
sealed class ParallelNode : ScriptNode
{
    public StepEntry BranchStart { get; set; }

    protected override void Definition()
    {
        var exit = StepExit("exit");
        StepEntry(
            "enter",
            flow =>
            {
                // Without this wrapper, an exception thrown as the branch starts would skip the
                // return below.
                Faults.RunSafely(
                    () => new Flow(flow.Runner).RunFrom(BranchStart),
                    $"The script \"{flow.Runner.Name}\" failed"
                );
                return exit;
            }
        );
    }
}
