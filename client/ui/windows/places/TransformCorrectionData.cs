namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Describes a tooltip or popup that must stay inside a window, and how it can move.</summary>
public sealed class TransformCorrectionData
{
    public BaseWindow ParentView;
    public RectTransform TargetTransform;

    /// <summary>
    /// If true, a target that does not fit moves to the other side of its anchor. Otherwise it is only shifted into the
    /// window.
    /// </summary>
    public bool EnableMirrorX,
        EnableMirrorY;

    /// <summary>If true, the target's anchors move to the other side too.</summary>
    public bool ConsiderTargetSizeX,
        ConsiderTargetSizeY;
    public Vector2 Offset;
}

/// <summary>How far the target must move, and whether it is now on the other side.</summary>
public sealed class TransformCorrectionResult
{
    public Vector2 AnchoredPosition;
    public bool IsMirrored;
    public bool IsMirroredY;
}
