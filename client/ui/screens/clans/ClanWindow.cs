namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>For what only members of a clan can do. It closes when the player is no longer one of them.</summary>
public abstract class ClanWindow : BaseWindow
{
    ClansStorage _clans;

    [Inject]
    void Construct(ClansStorage clans) => _clans = clans;

    public override void PrepareShow()
    {
        base.PrepareShow();
        Listen(
            ON_CLAN_INFO_UPDATED,
            () =>
            {
                if (!_clans.IsInClan)
                    GoBackIfOpen();
            }
        );
    }
}
