/*
 * Turns its TimeStamp into a line of text for the chat, and always counts as viewed.
 */
namespace Korvo.Social;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>A date between the messages of two days.</summary>
[Variant(ChatMessageType.DateMessage)]
public sealed class DateChatMessage : BaseChatMessage
{
    [Unused]
    public override ChatMessageType MessageType => ChatMessageType.DateMessage;
    public override bool IsViewed => true;

    /// <summary>
    /// Computed again on each read, so "today" gives way to the short date in the game's culture
    /// once the local day has changed.
    /// </summary>
    public override string ContentText
    {
        get
        {
            var day = TimeTools.GetLocalTime(TimeStamp);
            bool isToday = day.DayOfYear == Clock.WallClock.GetLocalNow().DayOfYear;
            return isToday ? "date_chat_message_widget.now_day".Translate() : day.ToString("d", Localization.Culture);
        }
    }
}
