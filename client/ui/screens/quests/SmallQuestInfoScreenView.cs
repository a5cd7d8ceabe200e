/*
 * Passes the player's decision on the current small quest to the controllers: its mission goes to
 * the battle starter, or the quest is rejected and the window closes.
 */
namespace Korvo.UI.Window;

using Korvo.Battle;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.SmallQuests;

/// <summary>Describes the single battle that a citizen asks for. The player can start or reject it.</summary>
public sealed class SmallQuestInfoScreenView : BaseWindow
{
    BattleStarterController _battleStarter;
    SmallQuestsController _smallQuestsController;

    [Inject]
    void Construct(BattleStarterController battleStarter, SmallQuestsController smallQuestsController)
    {
        _battleStarter = battleStarter;
        _smallQuestsController = smallQuestsController;
    }

    public void StartBattle()
    {
        // A missing quest and a quest without a mission both end in the error message.
        if (_smallQuestsController.CurrentSmallQuest?.Mission is { } mission)
            _battleStarter.TryStartMission(mission, isAutoBattle: false, checkPlayerHeroes: false);
        else
            Error.ShowError("incorrect_mission");
    }

    public void RejectQuest() =>
        _smallQuestsController.RejectMission(isRejected =>
        {
            // A failed rejection leaves the window open, so the player can try again.
            if (isRejected)
                GoBackIfOpen();
        });
}
