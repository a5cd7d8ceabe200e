namespace Korvo.MiniGame;

using System.Numerics;
using Korvo.Engine;

/// <summary>Which pieces may rest at the end of a path.</summary>
public enum LandingPointType
{
    None = 0,
    Any = 1,
    Assemble = 2,
    Special = 3,
    Sword = 4,
    Bar = 5,
}

/// <summary>A resting spot of a place, and the way there.</summary>
public sealed class LandingPath : Component
{
    const string Play = "play";

    [Authored]
    public LandingPointType Type;

    /// <summary>The tongs let go shortly before the piece has arrived.</summary>
    [Unused]
    public bool EarlyTongsHide;

    /// <summary>
    /// For how many pieces of a kind the spot is meant; 0 for any, and 100 more where an old item is melted down on the
    /// anvil.
    /// </summary>
    [Authored]
    public int SpecialIndex = 1;

    /// <summary>Plays when the piece has landed.</summary>
    [Authored("ending"), Optional]
    Animator _finalAnimation;

    /// <summary>Seconds after the flight, if there is such a play.</summary>
    [Authored]
    public float AfterLandingDelay;

    /// <summary>What rests there, or is on its way.</summary>
    public DraggedItem OccupiedBy { get; set; }

    /// <summary>The last one is the spot itself.</summary>
    public LandingPoint[] Points { get; private set; } = [];

    public bool IsHaveAnimation => _finalAnimation;

    protected override void Created() => FillPoints();

    public void FillPoints() => Points = Object.GetDown<LandingPoint>();

    public void PlayAnimation() => _finalAnimation.SetTrigger(Play);
}

/// <summary>A point on the way of a piece.</summary>
public sealed class LandingPoint : Component
{
    /// <summary>The piece needs half of these seconds to come here.</summary>
    [Authored]
    public float Duration = 0.5f;

    /// <summary>How the piece turns and moves. Without these, it sets out slowly and arrives gently.</summary>
    [Authored]
    public Ease? RotateEase,
        TranslateEase;

    public Vector3 Position => Transform.Position;
    public Quaternion Rotation => Transform.Rotation;
    public Vector3 Scale => Transform.LocalScale;
}
