namespace Korvo.Battle.Messenger;

/// <summary>A dragged hero was dropped. The flag is true if the cell under the pointer could take him.</summary>
public sealed class GhostDropSignal(bool isSuccess) : IBattleSignal
{
    public readonly bool IsSuccess = isSuccess;
}
