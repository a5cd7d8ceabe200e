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
    QuestData _questData;

    [Inject]
    void ConstructQuests(QuestController questController, QuestData questData)
    {
        _questController = questController;
        _questData = questData;
    }

    /// <summary>
    /// Called when the quest book is opened. If the button offers a story quest's reward, the book opens there, not at its
    /// last page.
    /// </summary>
    public void SelectOfferedReward()
    {
        if (_questData.NextQuest is { IsCompleted: true })
            _questData.SelectStory();
    }

    public void TakeQuestReward()
    {
        if (_cacheDataController.GetData<BaseQuest>(UIConst.SELECTED_QUEST_CACHE_NAME) is { } quest)
            _questController.TakeQuestReward(quest.Id, quest.QuestId, onComplete: null);
    }
}
