/*
 * Adds a function for each landscape address; the list stores it without calling it. Each call
 * creates a land of its own, so two models share none. Add throws if an address is already in the
 * list.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The landscapes of the arenas.</summary>
sealed class LandModels : IModels
{
    public void AddTo(ModelList all)
    {
        all.Add("land_vale", name => new ValeLand().Make(name));
        all.Add("land_marsh", name => new MarshLand().Make(name));
        all.Add("land_peaks", name => new PeaksLand().Make(name));
        all.Add("land_fair", name => new FairLand().Make(name));
        all.Add("land_tower", name => new TowerLand().Make(name));
        all.Add("land_lair", name => new LairLand().Make(name));
        all.Add("land_grotto", name => new GrottoLand().Make(name));
        all.Add("land_tournament", name => new TournamentLand().Make(name));
    }
}
