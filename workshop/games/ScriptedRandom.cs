namespace Korvo.Workshop;

/// <summary>The next chances come true or not, as given; after them none does.</summary>
public sealed class ScriptedRandom(params bool[] luck) : Random(1)
{
    readonly Queue<bool> _luck = new(luck);

    public override double NextDouble() => _luck.TryDequeue(out bool isLucky) && isLucky ? 0 : 0.9999;
}
