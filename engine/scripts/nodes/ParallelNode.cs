namespace Korvo.Engine;

/// <summary>Starts steps that run in parallel with the following ones.</summary>
sealed class ParallelNode : ScriptNode
{
    public ControlInput BranchStart { get; set; }

    protected override void Definition()
    {
        var exit = ControlOutput("exit");
        ControlInput(
            "enter",
            flow =>
            {
                Faults.RunSafely(
                    () => new Flow(flow.Runner).RunFrom(BranchStart),
                    $"The script \"{flow.Runner.Name}\" failed"
                );
                return exit;
            }
        );
    }
}
