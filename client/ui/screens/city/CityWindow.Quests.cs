namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Quests;

// A quest can be collected from the main screen too.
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

    public void SelectNextQuest() => _questData.SelectNextQuest();

    public void TakeQuestReward()
    {
        if (_cacheDataController.GetData<BaseQuest>(UIConst.SELECTED_QUEST_CACHE_NAME) is { } quest)
            _questController.TakeQuestReward(quest.Id, quest.QuestId, null);
    }
}
