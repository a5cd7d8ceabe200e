namespace Korvo.Tutorial;

using System.Numerics;

/// <summary>The warrior whom the player should place, and the archer whom he replaces.</summary>
public sealed class TutorialSwapUnitInfo
{
    public bool isNeedSwap;

    /// <summary>The position of the archer.</summary>
    public Vector3 UnitPosition;

    /// <summary>The id of the warrior in the deck.</summary>
    public string UnitInHandTemplateId;
}
