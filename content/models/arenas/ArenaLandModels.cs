/*
 * Registers a function for each landscape address; no land is built until its function is called.
 * Each call needs a new land, because a land keeps its mesh, lights, pools and random sequence,
 * and a second model would start with those of the first.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The landscapes of the arenas.</summary>
sealed class ArenaLandModels : IModelProvider
{
    public void AddModels(ModelList all)
    {
        all.Add("land_vale", name => new ValeLand().CreateModel(name));
        all.Add("land_marsh", name => new MarshLand().CreateModel(name));
        all.Add("land_peaks", name => new PeaksLand().CreateModel(name));
        all.Add("land_fair", name => new FairLand().CreateModel(name));
        all.Add("land_tower", name => new TowerLand().CreateModel(name));
        all.Add("land_lair", name => new LairLand().CreateModel(name));
        all.Add("land_grotto", name => new GrottoLand().CreateModel(name));
        all.Add("land_tournament", name => new TournamentLand().CreateModel(name));
    }
}
