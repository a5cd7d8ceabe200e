namespace Korvo.Core.Signals;

using Korvo.Remote;

/// <summary>Fighters show these emoticons.</summary>
public sealed class ShowEmoticonsSignal(IEnumerable<BattleUpdateModel.Emoticon> emoticons) : IGameSignal
{
    public readonly IEnumerable<BattleUpdateModel.Emoticon> Emoticons = emoticons;
}
