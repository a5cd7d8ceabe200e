/*
 * Keeps a list of win counts, with a TemplateId in each entry, and lets Set overwrite an entry in
 * place.
 */
namespace Korvo.Remote;

/// <summary>How often the player has won each expedition.</summary>
public sealed class PlayerBattleStatistic
{
    public List<Statistic> BattleStatistic;

    public sealed class Statistic
    {
        public string TemplateId;
        public int WinCount;
        public string LastMissionId;

        /// <summary>
        /// Copies the values into this object, so existing references to the entry see the new
        /// numbers. A null argument throws.
        /// </summary>
        public void Set(Statistic statistic)
        {
            TemplateId = statistic.TemplateId;
            WinCount = statistic.WinCount;
            LastMissionId = statistic.LastMissionId;
        }
    }
}
