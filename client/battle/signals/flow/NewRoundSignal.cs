namespace Korvo.Battle.Messenger;

using Korvo.Remote;

/// <summary>A round starts with this invite.</summary>
public sealed class NewRoundSignal(BattleInviteCallbackModel inviteCallbackModel) : IBattleSignal
{
    public readonly BattleInviteCallbackModel InviteCallbackModel = inviteCallbackModel;
}
