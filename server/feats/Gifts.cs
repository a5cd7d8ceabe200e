namespace Korvo.LocalServer;

/// <summary>Rewards the player for following a link, rating the game, and downloading all content.</summary>
static class Gifts
{
    const int QuestionCount = 3;
    const int MaxStars = 5;

    /// <summary>The stored value for a question that the player has neither answered nor declined yet.</summary>
    const int Unanswered = -1;

    [Request(RemoteEventName.subscribe_social_media)]
    static void RewardSocialMediaLink(Turn turn, SocialMediaRemoteDTO request)
    {
        var link =
            turn.Config.SocialMedia.Find(media => media.Id == request.SocialMediaId)
            ?? throw new Refusal(Refusal.BadRequest);
        if (turn.Account.Info.SocialMedia.Contains(link.Id))
            return;
        turn.Account.Info.SocialMedia.Add(link.Id);
        turn.GrantBeyondLimits(link.Reward);
        turn.Refresh(RemoteEventName.player);
    }

    /// <summary>Saves the player's answer. 0 stars mean that he did not want to answer, and bring no reward.</summary>
    [Request(RemoteEventName.rate_us)]
    static RemoteModel SaveRating(Turn turn, RateUsRemoteDTO request)
    {
        turn.Require(
            request.QuestionNumber is >= 1 and <= QuestionCount && request.NumberOfStar is >= 0 and <= MaxStars
        );
        var answers = turn.Account.Info.RateUsStars;
        while (answers.Count < QuestionCount)
            answers.Add(Unanswered);
        int index = request.QuestionNumber - 1;
        turn.Require(answers[index] == Unanswered, "error_reward_taken");
        answers[index] = request.NumberOfStar;

        string questionId = $"{request.QuestionNumber}";
        if (request.NumberOfStar > 0)
            turn.GrantBeyondLimits(turn.Config.GeneralParams.RateUsRewards.GetValueOrDefault(questionId) ?? []);
        turn.Refresh(RemoteEventName.player);
        return new() { Body = questionId };
    }

    [Request(RemoteEventName.player_full_download)]
    static void RewardFullDownload(Turn turn, SimpleStringDto request)
    {
        if (!turn.Account.GiftsTaken.Contains("full_download"))
            turn.GrantOnce("full_download", turn.Content.Tables.Feats.DownloadReward);
    }
}
