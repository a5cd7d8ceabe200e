namespace Korvo.Engine;

/// <summary>Runs a script from its first step. Destroying the object stops the script.</summary>
public sealed class ScriptRunner : Component
{
    readonly List<Routine> _routines = [];

    public ScriptGraph Graph { get; set; }

    /// <summary>Values that the script can read as "@NAME", like the results of its named steps.</summary>
    public Dictionary<string, object> Variables { get; } = [];

    protected override void Started() => new Flow(this).RunFrom(Graph.Start);

    protected override void Frame()
    {
        // Skips routines that start during this loop, because their first step has already run.
        for (int i = 0, count = _routines.Count; i < count && IsAlive; i++)
            _routines[i].Advance();
        _routines.RemoveAll(static routine => routine.IsOver);
    }

    protected override void Destroyed()
    {
        _routines.Clear();
        foreach (var node in Graph.Nodes)
            Faults.RunSafely(node.Terminate, $"Ending {node.GetType().Name} failed");
    }

    internal void StartRoutine(IEnumerator<object> steps, Flow flow)
    {
        var routine = new Routine(steps, flow);
        _routines.Add(routine);
        routine.Advance();
    }

    sealed class Routine(IEnumerator<object> steps, Flow flow)
    {
        public bool IsOver { get; private set; }

        public void Advance()
        {
            if (IsOver || steps.Current is YieldInstruction { KeepWaiting: true })
                return;
            try
            {
                // The routine ends by itself, or yields the exit where the script continues.
                bool hasEnded = !steps.MoveNext();
                var exit = hasEnded ? null : steps.Current as StepExit;
                IsOver = hasEnded || exit != null;
                if (exit != null)
                    flow.RunFrom(exit.Target);
            }
            catch (Exception e)
            {
                IsOver = true;
                Faults.Report(e, $"The script \"{flow.Runner.Name}\" failed");
            }
        }
    }
}
