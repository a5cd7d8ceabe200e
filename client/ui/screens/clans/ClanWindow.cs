namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Social;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A window for members of a clan. It closes when the player is no longer in a clan.</summary>
public abstract class ClanWindow : BaseWindow
{
    ClansStorage _clans;

    [Inject]
    void Construct(ClansStorage clans) => _clans = clans;

    public override void PrepareShow()
    {
        base.PrepareShow();
        Subscribe(
            ON_CLAN_INFO_UPDATED,
            () =>
            {
                if (!_clans.IsInClan)
                    GoBackIfOpen();
            }
        );
    }
}
