namespace Korvo.Battle.Messenger;

/// <summary>A dragged hero was dropped on the field.</summary>
public sealed class GhostDropSignal(bool isSuccess) : IBattleSignal
{
    public readonly bool IsSuccess = isSuccess;
}
