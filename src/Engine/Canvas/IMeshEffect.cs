namespace Ombrel.Engine;

/// <summary>A component that changes the mesh of the graphic on its object, each time this was made anew.</summary>
public interface IMeshEffect
{
    void Change(GraphicMesh mesh);
}
