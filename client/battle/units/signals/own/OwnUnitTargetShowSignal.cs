/*
 * Carries the same two strings as OwnUnitTargetHideSignal, so a listener can pair both.
 */
namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Another unit targets this one.</summary>
public sealed class OwnUnitTargetShowSignal(string fromId, string targetRole) : IUnitSignal
{
    public readonly string FromId = fromId;
    public readonly string TargetRole = targetRole;
}
