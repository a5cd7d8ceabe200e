namespace Korvo.Game.City;

using Korvo.Engine;

/// <summary>A renderer of a building, and its materials for each style of the city.</summary>
public sealed class BuildingStyleData
{
    public Renderer Renderer;
    public List<BuildingMaterialData> BuildingMaterialsData = [];

    public sealed class BuildingMaterialData
    {
        public string StyleName;

        /// <summary>The addresses of the materials, in the order of the renderer's slots.</summary>
        public List<string> Materials = [];
    }
}
