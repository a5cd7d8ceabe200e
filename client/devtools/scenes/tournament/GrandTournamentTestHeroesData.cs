namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>Says in the tournament's scene along which points its heroes go.</summary>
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
