namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;

/// <summary>Colours the number of a clan's members, by whether there is room for more.</summary>
public sealed class ClanMemberLimitsDataView : AbstractDataView
{
    [Authored]
    Label _memberText;

    [Authored("full")]
    Color _clanIsFullTextColor;

    [Authored("room")]
    Color _clanHasEmptySpaceTextColor;

    protected override void SetOutput(object obj)
    {
        if (obj is not SearchedClanEntity clan)
            return;
        bool isFull = clan.MembersCount == clan.MembersLimit;
        _memberText.Color = isFull ? _clanIsFullTextColor : _clanHasEmptySpaceTextColor;
    }
}
