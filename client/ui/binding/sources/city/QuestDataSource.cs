namespace Korvo.UI;

using Korvo.Game.Quests;

/// <summary>"QuestData"</summary>
public sealed class QuestDataSource(QuestData questData) : DataSource<QuestData>(questData);
