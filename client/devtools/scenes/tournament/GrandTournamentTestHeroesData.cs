namespace Korvo.DevTools;

using Korvo.Engine;

/// <summary>Says in the tournament's scene along which points its heroes go.</summary>
public sealed class GrandTournamentTestHeroesData : Component
{
    public List<HeroData> Heroes = [];

    public sealed class HeroData
    {
        public List<Transform> Path = [];
    }
}
