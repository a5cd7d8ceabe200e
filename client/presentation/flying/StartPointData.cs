namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

/// <summary>Where the icons of a reward set out, and how they fly.</summary>
public sealed class StartPointData
{
    /// <summary>In reference units from the window's upper left corner.</summary>
    public Vector2 LocalPosition;

    /// <summary>The same in the world of the interface.</summary>
    public Vector3 OriginalObjectPosition;
    public Vector2 AnchorMin;
    public Vector2 AnchorMax;

    /// <summary>The icons are as large as <see cref="Size"/>, not as their template says.</summary>
    public bool OverrideSize;
    public Vector2 Size;
    public bool ScaleToTargetSize;

    /// <summary>Whether the icons spread one after another.</summary>
    public bool ChainSpawn;

    /// <summary>Whether the icons pop up around the start and shake before they fly.</summary>
    public bool IsImprovedBurst;
    public bool CreateTargetObject;

    /// <summary>Where the icons land instead of on a counter.</summary>
    public RectTransform OverrideTargetTransform;

    /// <summary>Called once, when the last icon has arrived.</summary>
    public Action OnAnimationComplete;

    /// <summary>At most <see cref="MaxCount"/> of them fly, whatever the spawner says.</summary>
    public bool OverrideMaxCount;
    public int MaxCount;
    public bool IsRewardDoubled;
    public bool IsRarityIncreased;
}
