namespace Korvo.Battle;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>
/// The faces that the player may show in a battle, and which of those in its snapshots he gets to see.
/// </summary>
[DataRoot("EmoticonsStorage")]
public sealed class EmoticonsStorage(GameMessenger gameMessenger, Player player, ItemFactory itemFactory)
{
    public List<ItemEmoticon> AvailableEmoticons { get; private set; } = [];
    public bool OpponentMuted { get; private set; }

    /// <summary>An empty list changes nothing: the faces of the battle before stay available.</summary>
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

    /// <summary>In a live battle the player's own were shown when he sent them.</summary>
    public void AddToShow(List<BattleUpdateModel.Emoticon> emoticons, bool isReplay) =>
        gameMessenger.RaiseEvent(
            new ShowEmoticonsSignal(
                emoticons.FindAll(emoticon => emoticon.OwnerId == player.ID ? isReplay : !OpponentMuted)
            )
        );

    /// <summary>Shows a face that the player has just sent.</summary>
    public void AddToShowLocally(BattleUpdateModel.Emoticon emoticon) =>
        gameMessenger.RaiseEvent(new ShowEmoticonsSignal([emoticon]));
}
