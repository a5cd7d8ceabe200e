namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Keeps the bubbles below it side by side where people stand close together, so that each can be read and tapped.
/// </summary>
public sealed class BubbleCrowd : Component
{
    const float Gap = 6;
    const float Pace = 8;

    /// <summary>
    /// How often the bubbles are pushed apart: one that has made room for one neighbour may have come too close to
    /// another.
    /// </summary>
    const int Rounds = 12;

    readonly List<CrowdedBubble> _bubbles = [];

    internal void Join(CrowdedBubble bubble) => _bubbles.Add(bubble);

    internal void Leave(CrowdedBubble bubble) => _bubbles.Remove(bubble);

    protected override void LateFrame()
    {
        foreach (var bubble in _bubbles)
            bubble.GoHome();
        for (int round = 0; round < Rounds && MakeRoom(); round++) { }
        float share = MathF.Min(1, Clock.UnscaledDelta * Pace);
        foreach (var bubble in _bubbles)
            if (!bubble.Stays)
                bubble.Approach(share);
    }

    bool MakeRoom()
    {
        bool isCrowded = false;
        for (int i = 1; i < _bubbles.Count; i++)
        for (int j = 0; j < i; j++)
            isCrowded |= Part(_bubbles[i], _bubbles[j]);
        return isCrowded;
    }

    static bool Part(CrowdedBubble one, CrowdedBubble other)
    {
        if (one.Stays && other.Stays)
            return false;
        var away = one.Place - other.Place;
        var size = (one.Size + other.Size) / 2 + new Vector2(Gap);
        // By where they belong, so that they do not change sides while they are pushed about.
        float side = one.Home.X < other.Home.X ? -1 : 1;
        float missing = size.X - side * away.X;
        if (missing < 0.5f || MathF.Abs(away.X) >= size.X || MathF.Abs(away.Y) >= size.Y)
            return false;
        float share = 0.5f;
        if (one.Stays || other.Stays)
            share = one.Stays ? 0 : 1;
        one.Place += new Vector2(side * missing * share, 0);
        other.Place -= new Vector2(side * missing * (1 - share), 0);
        return true;
    }
}
