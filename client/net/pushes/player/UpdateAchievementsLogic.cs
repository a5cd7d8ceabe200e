/*
 * Converts the text to an AchievementsDto and passes it to AchievementsStorage. This class raises
 * no signal of its own.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Achievements;

/// <summary>Receives the achievements that have changed.</summary>
public sealed class UpdateAchievementsLogic(AsyncDeserialize deserialize, AchievementsStorage achievements)
    : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<AchievementsDto>(jsonObject, achievements.UpdateData);
}
