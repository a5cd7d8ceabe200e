/*
 * Checks achievements from both ends: what the player sees and collects in the profile, and how
 * the client's storage orders the list. The first test plays a late game, where some achievements
 * are ready and others are not. The second replaces the storage's list with made-up entries and
 * compares the order of their IDs.
 */
namespace Korvo.Tests.Account;

using System.Globalization;
using Korvo.Game.Achievements;
using Korvo.Game.Ladder;
using Korvo.Game.Player;
using Korvo.Remote;

/// <summary>Achievements are counted, shown and rewarded.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class AchievementTests
{
    [Fact]
    public void Only_a_reached_achievement_can_be_collected_for_its_reward() =>
        PlaySession.Late.Run(game =>
        {
            long gems = game.GetService<PlayerCurrencies>().RubyCount;
            // The profile shows the rating with commas between thousands, as in 1,234, so the
            // expected text is built the same way.
            string rating = game.GetService<LadderStorage>()
                .LadderPlayerData.Rating.Value.ToString("N0", CultureInfo.InvariantCulture);
            game.ExpectVisible("!")
                .Tap("Old Bartholomew")
                .ExpectVisible("Items crafted")
                .ExpectVisible(rating)
                .CheckScreen("Profile 1 statistics");

            game.Tap("Achievements").CheckScreen("Profile 2 achievements");
            // The request goes around the screen, to show that the server itself refuses a reward
            // that is not earned. The saved game must contain at least one unfinished achievement,
            // or Find returns null.
            var unreached = new SimpleStringDto
            {
                Data = game.GetService<AchievementsStorage>()
                    .AchievementItems.Find(item => item.Value < item.MaxValue)
                    .Id,
            };
            Assert.Equal(
                "error_achievement_not_reached",
                game.Pair.SendRequest(RemoteEventName.take_achievement, unreached).Error
            );

            // The reference is kept because collecting moves this entry away from the top of the
            // list, where the last check expects another one.
            var first = game.GetService<AchievementsStorage>().AchievementItems[0];
            Assert.True(first.IsNeedShowGlow);
            game.Tap("collect").Wait(2).CheckScreen("Profile 3 collected");
            Assert.True(first.IsRewardTaken);
            // This holds only while the first reward of the top achievement is rubies.
            Assert.Equal(gems + first.Reward[0].ItemCount, game.GetService<PlayerCurrencies>().RubyCount);
            Assert.NotSame(first, game.GetService<AchievementsStorage>().AchievementItems[0]);
        });

    [Fact]
    public void Achievements_ready_to_collect_are_listed_first() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var storage = game.GetService<AchievementsStorage>();
            Assert.Equal(
                game.GetService<UnitStorage>().JoinedUnitsCount,
                storage.AchievementItems.Find(item => item.Id == "join_8").Value
            );
            storage.AchievementItems.Clear();
            storage.UpdateData(
                new()
                {
                    Achievements =
                    [
                        CreateAchievement("taken", 10, 10, true),
                        CreateAchievement("empty", 0, 0, true),
                        CreateAchievement("half", 5, 10),
                        CreateAchievement("b", 1, 10),
                        CreateAchievement("a", 1, 10),
                        CreateAchievement("B", 1, 10),
                        CreateAchievement("ready", 10, 10),
                    ],
                }
            );
            // Ready comes first, then half with 5 of 10, then the three with 1 of 10, and the
            // taken ones last. The three are ordered by ID with capitals first, so B precedes a
            // and b, although they were given as b, a, B. The entry with a goal of 0 checks that
            // progress without a goal does not upset the sorting.
            Assert.Equal(
                "ready half B a b taken empty",
                string.Join(' ', storage.AchievementItems.Select(item => item.Id))
            );

            static AchievementDto CreateAchievement(string id, int value, int goal, bool isTaken = false) =>
                new()
                {
                    Id = id,
                    Value = value,
                    MaxValue = goal,
                    IsRewardTaken = isTaken,
                    Reward = [],
                };
        });
}
