namespace Korvo.Game.DTO;

/// <summary>The reply to casting a spell. The hit of this spell has the same id in the snapshots.</summary>
public sealed class BattleSpellCastCallbackModel : RemoteModel
{
    public string CastId;
}
