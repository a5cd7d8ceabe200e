namespace Korvo.Buildings.Animals;

using System.Numerics;
using Korvo.CityTraffic;
using Korvo.Engine;

/// <summary>The possible next animations for one state of an animal, and the time before them.</summary>
public sealed class RandomTransaction
{
    [Authored("state")]
    public string AnimName;

    [Authored]
    Vector2 _wait;

    [Authored]
    List<RandomTrigger> _triggers = [];

    public TwoValueRandom Wait => new((int)_wait.X, (int)_wait.Y);

    /// <returns>False if no trigger has a weight.</returns>
    public bool TryGetRandomTrigger(out string triggerName)
    {
        triggerName = null;
        float sum = 0;
        foreach (var trigger in _triggers)
        {
            if (trigger.Weight <= 0)
                continue;
            sum += trigger.Weight;
            // Draws a trigger by weight in a single pass: each one replaces the last choice with its share of the
            // weights so far.
            if (GameRandom.RollChance(trigger.Weight / sum))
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
