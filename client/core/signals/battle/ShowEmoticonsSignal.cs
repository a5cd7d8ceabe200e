namespace Korvo.Core.Signals;

using Korvo.Remote;

/// <summary>Asks to show emoticons above units.</summary>
public sealed class ShowEmoticonsSignal(IEnumerable<BattleUpdateModel.Emoticon> emoticons) : IGameSignal
{
    public readonly IEnumerable<BattleUpdateModel.Emoticon> Emoticons = emoticons;
}
