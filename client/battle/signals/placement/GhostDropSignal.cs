namespace Korvo.Battle.Messenger;

/// <summary>A dragged hero was dropped. <see cref="IsSuccess"/> is false if he cannot stand there.</summary>
public sealed class GhostDropSignal(bool isSuccess) : IBattleSignal
{
    public readonly bool IsSuccess = isSuccess;
}
