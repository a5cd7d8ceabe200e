namespace Korvo.Tutorial;

using System.Numerics;

/// <summary>Whom the player should put in whose place.</summary>
public sealed class TutorialSwapUnitInfo
{
    public bool isNeedSwap;

    /// <summary>Where the archer stands who should make room.</summary>
    public Vector3 UnitPosition;

    /// <summary>The place in the deck of the warrior who should come.</summary>
    public string UnitInHandTemplateId;
}
