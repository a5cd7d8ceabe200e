namespace Korvo.Game.City;

using Korvo.Engine;

/// <summary>One renderer of a building, and its materials in each style of the city.</summary>
public sealed class BuildingStyleData
{
    public Renderer Renderer;
    public List<BuildingMaterialData> BuildingMaterialsData = [];

    public sealed class BuildingMaterialData
    {
        public string StyleName;

        /// <summary>Addresses, in the renderer's order.</summary>
        public List<string> Materials = [];
    }
}
