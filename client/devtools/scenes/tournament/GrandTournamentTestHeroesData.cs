namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>The paths along which the heroes of the tournament test walk.</summary>
public sealed class GrandTournamentTestHeroesData : Component
{
    [Authored]
    public List<HeroData> Heroes = [];

    public sealed class HeroData
    {
        [Authored]
        public List<Transform> Path = [];
    }
}
