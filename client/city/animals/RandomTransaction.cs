namespace Korvo.Buildings.Animals;

using System.Numerics;
using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>What an animal may do next when it is in one state, and how long it waits before.</summary>
public sealed class RandomTransaction
{
    [Authored("state")]
    public string AnimName;

    [Authored]
    Vector2 _wait;

    [Authored]
    List<RandomTrigger> _triggers = [];

    public TwoValueRandom Wait => new((int)_wait.X, (int)_wait.Y);

    /// <returns>False if none has any weight.</returns>
    public bool TryGetRandomTrigger(out string triggerName)
    {
        triggerName = null;
        float sum = 0;
        foreach (var trigger in _triggers)
        {
            if (trigger.Weight <= 0)
                continue;
            sum += trigger.Weight;
            // Each takes the place of those before it as often as its share of the weight so far.
            if (Dice.Below(trigger.Weight / sum))
                triggerName = trigger.Name;
        }
        return triggerName != null;
    }
}

public sealed class RandomTrigger
{
    [Authored]
    public string Name;

    [Authored]
    public int Weight;
}
