/*
 * Fills a card for the writer from a server record, then creates the message around it. Records of
 * the type MODERATOR become ModeratorChatMessage, and all other types become UserChatMessage.
 */
namespace Korvo.Social;

using Korvo.Remote;

/// <summary>Creates messages from the server's records.</summary>
public sealed class ChatMessageFactory(
    PersonCard.Factory cardFactory,
    UserChatMessage.Factory userMessageFactory,
    ModeratorChatMessage.Factory moderatorMessageFactory
)
{
    int _messageIdCounter;

    /// <summary>
    /// Counts 0, 1, 2 within this factory. These ids are separate from the server's, which is
    /// record.Id.
    /// </summary>
    public int GetNewMessageId() => _messageIdCounter++;

    /// <summary>
    /// The rules are applied to the name only once, here: Ann with the id 42 becomes "Ann (42)" if
    /// the player can ban.
    /// </summary>
    public BaseUserChatMessage GetUserMessage(ChatRules chatRules, ReceivedChatMessageData record)
    {
        var card = cardFactory.Create();
        // Moderators also see the writer's id.
        card.name = chatRules.IsCanBanUser ? $"{record.Name} ({record.Owner})" : record.Name;
        card.loginId = record.Owner;
        card.SetAvatarId(record.Icon);
        card.SetBorder(record.Border);
        card.SetHeraldic(record.ClanHeraldic);

        int id = GetNewMessageId();
        return record.MessageType == MessageType.MODERATOR
            ? moderatorMessageFactory.Create(id, record.Id, record.Message, record.Time, chatRules, card)
            : userMessageFactory.Create(id, record.Id, record.Message, record.Time, chatRules, card);
    }
}
