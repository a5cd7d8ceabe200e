namespace Korvo.Engine;

/// <summary>Starts steps that run in parallel with the following ones.</summary>
sealed class BesideNode : ScriptNode
{
    public ControlInput Start { get; set; }

    protected override void Definition()
    {
        var exit = ControlOutput("exit");
        ControlInput(
            "enter",
            flow =>
            {
                Faults.Guard(() => new Flow(flow.Runner).Run(Start), $"The script \"{flow.Runner.Name}\"");
                return exit;
            }
        );
    }
}
