namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

/// <summary>The start of a reward's icons, and the options for their flight.</summary>
public sealed class StartPointData
{
    /// <summary>In reference units from the window's upper left corner.</summary>
    public Vector2 LocalPosition;

    /// <summary>The start position in the world coordinates of the interface.</summary>
    public Vector3 OriginalObjectPosition;
    public Vector2 AnchorMin;
    public Vector2 AnchorMax;

    /// <summary>Whether the icons get the size from <see cref="Size"/> instead of that of their template.</summary>
    public bool OverrideSize;
    public Vector2 Size;
    public bool ScaleToTargetSize;

    /// <summary>Whether the icons start one after another.</summary>
    public bool ChainSpawn;

    /// <summary>Whether the icons pop up around the start and shake before they fly.</summary>
    public bool IsImprovedBurst;
    public bool CreateTargetObject;

    /// <summary>The object to which the icons fly instead of a counter.</summary>
    public RectTransform OverrideTargetTransform;

    /// <summary>Called once, when the last icon has arrived.</summary>
    public Action OnAnimationComplete;

    /// <summary>Whether <see cref="MaxCount"/> replaces the spawner's limit for the number of icons.</summary>
    public bool OverrideMaxCount;
    public int MaxCount;
    public bool IsRewardDoubled;
    public bool IsRarityIncreased;
}
