namespace Korvo.Workshop;

/// <summary>Lets the next random chances succeed or fail as given. All later ones fail.</summary>
public sealed class ScriptedRandom(params bool[] luck) : Random(1)
{
    readonly Queue<bool> _outcomes = new(luck);

    public override double NextDouble() => _outcomes.TryDequeue(out bool isLucky) && isLucky ? 0 : 0.9999;
}
