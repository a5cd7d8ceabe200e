namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>A tooltip or popup that must stay within a window, and how it may give way.</summary>
public sealed class TransformCorrectionData
{
    public BaseWindow ParentView;
    public RectTransform TargetTransform;

    /// <summary>Turn to the other side instead of moving.</summary>
    public bool EnableMirrorX,
        EnableMirrorY;

    /// <summary>Turn the anchors too.</summary>
    public bool ConsiderTargetSizeX,
        ConsiderTargetSizeY;
    public Vector2 Offset;
}

/// <summary>How far to move it, and whether it now stands on the other side.</summary>
public sealed class TransformCorrectionResult
{
    public Vector2 AnchoredPosition;
    public bool IsMirrored;
    public bool IsMirroredY;
}
