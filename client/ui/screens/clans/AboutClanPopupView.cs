namespace Korvo.UI.Windows;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Social;

/// <summary>What a clan tells everybody about itself, and the way into it.</summary>
public sealed class AboutClanPopupView : BaseWindow
{
    CacheDataController _cache;
    ClansController _clans;

    [Inject]
    void Construct(CacheDataController cache, ClansController clans)
    {
        _cache = cache;
        _clans = clans;
    }

    public void JoinClan()
    {
        if (_cache.GetData<BaseClanEntity>(UIConst.SELECTED_CLAN_ENTITY) is { } clan)
            _clans.AskToJoin(clan);
    }
}
