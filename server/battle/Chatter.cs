namespace Korvo.LocalServer;

/// <summary>The emoticons that the players of a battle show each other.</summary>
public sealed class Chatter
{
    readonly List<(int Step, Side Who, string Emotion)> _shown = [];

    /// <summary>Adds an emoticon, unless the same side shows another one within a second.</summary>
    public void Show(Side side, string emotion, int step)
    {
        if (!_shown.Exists(other => other.Who == side && Math.Abs(other.Step - step) < Fight.StepsPerSecond))
            _shown.Add((step, side, emotion));
    }

    public List<BattleUpdateModel.Emoticon> At(int step)
    {
        _shown.RemoveAll(face => face.Step < step - Fight.StepsPerSecond);
        return
        [
            .. _shown
                .Where(face => face.Step == step)
                .Select(face => new BattleUpdateModel.Emoticon
                {
                    Id = face.Emotion,
                    OwnerId = face.Who.Party.Player,
                    Team = (int)face.Who.Team,
                }),
        ];
    }
}
