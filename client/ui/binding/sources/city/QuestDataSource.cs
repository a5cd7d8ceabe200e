/*
 * Lets data paths read QuestData through a source class of its own.
 */
namespace Korvo.UI;

using Korvo.Game.Quests;

public sealed class QuestDataSource(QuestData questData) : DataSource<QuestData>(questData);
