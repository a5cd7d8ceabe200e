namespace Korvo.Social;

using System.Globalization;
using Korvo.Core;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>Separates the messages of two days.</summary>
[Variant(ChatMessageType.DateMessage)]
public sealed class DateChatMessage : BaseChatMessage
{
    public override ChatMessageType MessageType => ChatMessageType.DateMessage;
    public override bool IsViewed => true;

    public override string ContentText
    {
        get
        {
            var day = TimeTools.GetLocalTime(TimeStamp);
            return day.DayOfYear == TimeTools.LocalNow.DayOfYear
                ? "date_chat_message_widget.now_day".Translate()
                : day.ToString("d", Culture);
        }
    }

    static CultureInfo Culture
    {
        get
        {
            try
            {
                return CultureInfo.GetCultureInfo(Localization.CurrentLanguage.LanguageCode.Replace('_', '-'));
            }
            catch (CultureNotFoundException)
            {
                return CultureInfo.InvariantCulture;
            }
        }
    }
}
