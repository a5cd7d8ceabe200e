namespace Korvo.Workshop;

/// <summary>Lets the next random chances succeed or fail as given. All later ones fail.</summary>
public sealed class ScriptedRandom(params bool[] outcomes) : Random(1)
{
    readonly Queue<bool> _outcomes = new(outcomes);

    public override double NextDouble() => _outcomes.TryDequeue(out bool isLucky) && isLucky ? 0 : 0.9999;
}
