namespace Korvo.GrindBattles;

/// <summary>The expedition that the player is busy with.</summary>
public sealed class GrindBattlesStorage
{
    public bool IsLastAutoBattle { get; set; }
}
