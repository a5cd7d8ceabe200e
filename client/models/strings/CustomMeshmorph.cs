namespace Korvo.Game.Controllers;

/// <summary>A morph of a part's mesh, with a weight from 0 to 100.</summary>
public sealed class CustomMeshmorph
{
    public string MeshmorphId;
    public float MeshmorphWeight;

    public static List<CustomMeshmorph> Copy(List<CustomMeshmorph> morphs) =>
        morphs?.ConvertAll(morph => new CustomMeshmorph
        {
            MeshmorphId = morph.MeshmorphId,
            MeshmorphWeight = morph.MeshmorphWeight,
        }) ?? [];
}
