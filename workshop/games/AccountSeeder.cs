namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>
/// The player has linked an account and rated the game, so that no popup asks him to do so. He also has statistics.
/// </summary>
sealed class AccountSeeder : ISeeder
{
    public void SeedMiddleGame(Turn turn)
    {
        LinkAccount(turn);
        IncreaseStatistics(turn, highestIncrease: 40);
    }

    /// <summary>The player has also visited all social media pages, which adds both gift buttons to the town.</summary>
    public void SeedLateGame(Turn turn)
    {
        LinkAccount(turn);
        IncreaseStatistics(turn, highestIncrease: 900);
        turn.Account.Info.SocialMedia = turn.Config.SocialMedia.ConvertAll(media => media.Id);
    }

    static void LinkAccount(Turn turn)
    {
        turn.GetRecords<WebUser>()
            .Add(
                new()
                {
                    Id = $"player-{turn.Account.Id}",
                    Name = turn.Account.Info.Name,
                    Salt = [],
                    Password = [],
                    Player = turn.Account.Id,
                }
            );
        turn.Account.Info.IsRewardedPlatformAuth = true;
        turn.Account.Info.RateUsStars = [5, 5, 4]; // the answers to the three questions of the rating popup
    }

    static void IncreaseStatistics(Turn turn, int highestIncrease)
    {
        foreach (var (index, id) in turn.Content.Tables.Feats.Statistics.Index())
            turn.Account.Counts[id] = turn.Account.GetStatistic(id) + highestIncrease / (index + 1);
    }
}
