namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Quests;

// Lets the player collect the reward of a quest on the main screen.
public sealed partial class CityWindow
{
    [Authored("shortcut")]
    QuestShortcutWidget _questShortcutWidget;
    QuestController _questController;

    [Inject]
    void ConstructQuests(QuestController questController) => _questController = questController;

    public void TakeQuestReward()
    {
        if (_cacheDataController.GetData<BaseQuest>(UIConst.SELECTED_QUEST_CACHE_NAME) is { } quest)
            _questController.TakeQuestReward(quest.Id, quest.QuestId, onComplete: null);
    }
}
