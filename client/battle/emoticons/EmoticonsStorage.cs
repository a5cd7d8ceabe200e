namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>The emoticons that the player can send in a battle. Also filters the received ones.</summary>
[DataRoot("EmoticonsStorage")]
public sealed class EmoticonsStorage(GameMessenger gameMessenger, Player player, ItemFactory itemFactory)
{
    public List<ItemEmoticon> AvailableEmoticons { get; private set; } = [];
    public bool OpponentMuted { get; private set; }

    /// <summary>Sets the emoticons that the player can send. If the list is empty, the previous ones remain.</summary>
    public void SetAvailableEmoticons(List<string> ids)
    {
        if (ids is { Count: > 0 })
            AvailableEmoticons = [.. ids.Select(itemFactory.GetItemEmoticon).OrderBy(emoticon => emoticon.SortOrder)];
    }

    public void MuteOpponent(bool isMuted)
    {
        OpponentMuted = isMuted;
        gameMessenger.RaiseEvent(new MuteOpponentSignal());
    }

    /// <summary>
    /// Shows the emoticons of a snapshot. The player's own emoticons are shown only in a replay. In a live battle, he
    /// has already seen them when he sent them.
    /// </summary>
    public void AddToShow(List<BattleUpdateModel.Emoticon> emoticons, bool isReplay) =>
        gameMessenger.RaiseEvent(
            new ShowEmoticonsSignal(
                emoticons.FindAll(emoticon => emoticon.OwnerId == player.ID ? isReplay : !OpponentMuted)
            )
        );

    /// <summary>Shows an emoticon that the player has just sent.</summary>
    public void AddToShowLocally(BattleUpdateModel.Emoticon emoticon) =>
        gameMessenger.RaiseEvent(new ShowEmoticonsSignal([emoticon]));
}
