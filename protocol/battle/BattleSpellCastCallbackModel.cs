namespace Korvo.Game.DTO;

/// <summary>The reply to casting a spell.</summary>
public sealed class BattleSpellCastCallbackModel : RemoteModel
{
    public string CastId;
}
