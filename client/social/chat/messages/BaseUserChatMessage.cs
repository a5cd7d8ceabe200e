/*
 * Joins a message's data from the server with the card of its writer. GetOwnerId reads the owner's
 * id from that card, and both IsYourMessage and IsViewed are derived from it, so a change through
 * SetOwnerId also changes them. ModeratorChatMessage adds only its type and its factory.
 */
namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// A message by a player. Show it only in labels that ignore markup, because players can write markup.
/// </summary>
public abstract class BaseUserChatMessage : BaseChatMessage
{
    public PersonCard personCard;

    protected BaseUserChatMessage(
        int id,
        string serverId,
        string text,
        int timeStamp,
        ChatRules chatRules,
        PersonCard card
    )
    {
        Id = id;
        ServerId = serverId;
        Text = text;
        TimeStamp = timeStamp;
        ChatRules = chatRules;
        personCard = card;
    }

    public bool IsYourMessage => GetIsYourMessage();
    /// <summary>
    /// The player's own messages count as viewed even while isViewed is false.
    /// </summary>
    public override bool IsViewed => IsYourMessage || isViewed;

    public bool GetIsYourMessage() => GetOwnerId() == _playerLoginId;

    /// <summary>
    /// Without a card the owner is 0, and SetOwnerId then changes nothing.
    /// </summary>
    public override int GetOwnerId() => personCard?.loginId ?? 0;

    [Unused]
    public override void SetOwnerId(int newOwnerId)
    {
        if (personCard != null)
            personCard.loginId = newOwnerId;
    }
}

/// <summary>A message by a moderator.</summary>
[Variant(ChatMessageType.ModeratorChatMessage)]
public sealed class ModeratorChatMessage(
    int id,
    string serverId,
    string text,
    int timeStamp,
    ChatRules chatRules,
    PersonCard card
) : BaseUserChatMessage(id, serverId, text, timeStamp, chatRules, card)
{
    [Unused]
    public override ChatMessageType MessageType => ChatMessageType.ModeratorChatMessage;

    public sealed class Factory : Factory<int, string, string, int, ChatRules, PersonCard, ModeratorChatMessage>;
}
