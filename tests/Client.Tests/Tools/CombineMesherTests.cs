using System.Numerics;
using ClientOnly.Tools;

namespace Ombrel.Client.Tests.Tools;

public sealed class CombineMesherTests : IDisposable
{
    private readonly Transform _root, _bone;

    public CombineMesherTests()
    {
        Platform.UseHeadless();
        SceneManager.Reset();
        _root = new SceneObject("Model").Transform;
        _bone = new SceneObject("Bone", _root).Transform;
    }

    public void Dispose() => SceneManager.Reset();

    /// <summary>A triangle on one bone. The texture takes half of the smallest atlas.</summary>
    private SkinnedMeshRenderer AddPart(string name, float place, Transform? bone, params Vector2[] uvs)
    {
        SkinnedMeshRenderer part = new SceneObject(name, _root).AddComponent<SkinnedMeshRenderer>();
        part.Texture = Platform.Graphics.CreateTexture(name, 64, 64, new byte[64 * 64 * 4]);
        part.Bones = [bone];
        part.Mesh = new();
        part.Mesh.Positions.AddRange([new(place), new(place), new(place)]);
        part.Mesh.Uvs.AddRange(uvs);
        part.Mesh.Indices.AddRange([0, 1, 2]);
        part.Mesh.Weights.AddRange([new(0), new(0), new(0)]);
        part.Mesh.BindPoses.Add(Matrix4x4.CreateTranslation(place, 0, 0));
        return part;
    }

    [Fact]
    public void ALonePartStaysAsItIs()
    {
        SkinnedMeshRenderer part = AddPart("Body", 1, _bone);
        Mesh? mesh = part.Mesh;
        Assert.Null(CombineMesher.CombineSkinnedMeshRenderer(_root, [part], []));
        Assert.False(CombineMesher.CombineSkinnedMeshRenderer(_root, null));
        SkinnedMeshRenderer other = AddPart("Head", 2, _bone);
        Assert.False(CombineMesher.CombineSkinnedMeshRenderer(_root, [part, other]));
        Assert.True(part.Alive() && other.Alive() && part.Mesh == mesh);
        Assert.Null(_root.GetComponent<SkinnedMeshRenderer>());
    }

    [Fact]
    public void GivenPartsBecomeOneMeshInTheirOrder()
    {
        Transform second = new SceneObject("Second", _root).Transform;
        SkinnedMeshRenderer body = AddPart("Body", 1, _bone, new(0, 0), new(1, 1), new(1.2f, -0.1f));
        SkinnedMeshRenderer bare = AddPart("Bare", 2, null);
        SkinnedMeshRenderer head = AddPart("Head", 3, second, new(0, 0), new(1, 1), new(0.5f, 0.5f));
        bare.Texture = null;
        (body.SharedMaterial, head.SharedMaterial) = (new() { Color = Color.Red }, new() { Color = Color.Blue });

        SkinnedMeshRenderer whole = CombineMesher.CombineSkinnedMeshRenderer(_root, [head, bare, body], [])!;

        Assert.Same(_root.SceneObject, whole.SceneObject);
        Assert.All([body, bare, head], part => Assert.False(part.SceneObject.Alive()));
        Assert.Equal([3, 3, 3, 2, 2, 2, 1, 1, 1], whole.Mesh!.Positions.Select(position => position.X));
        Assert.Equal([0, 1, 2, 3, 4, 5, 6, 7, 8], whole.Mesh.Indices);
        Assert.Equal([0, 0, 0, 1, 1, 1, 2, 2, 2], whole.Mesh.Weights.Select(weight => weight.First));
        Assert.Equal([3, 2, 1], whole.Mesh.BindPoses.Select(pose => pose.M41));
        Assert.Equal([second, null, _bone], whole.Bones);
        Assert.Equal(Color.Blue, whole.SharedMaterial!.Color);
        Assert.NotSame(head.SharedMaterial, whole.SharedMaterial);

        const float Size = 64f / 1024;
        Assert.Equal((1024, 1024), (whole.Texture!.Width, whole.Texture.Height));
        Assert.Equal([new(0, 0), new(Size, Size), new(Size / 2, Size / 2)], whole.Mesh.Uvs[..3]);
        Assert.Equal([new(Size, 0), new(Size * 2, Size), new(Size * 2, 0)], whole.Mesh.Uvs[6..]); // what would repeat ends at the edge
    }

    [Fact]
    public void AModelsPartsFindTheirBonesByName()
    {
        Transform elsewhere = new SceneObject("Elsewhere").Transform;
        Transform NamedLike(string name) => new SceneObject(name, elsewhere).Transform;
        new SceneObject("Bone", _root); // only the first of a name counts
        Transform last = new SceneObject("Last", _bone).Transform;
        SkinnedMeshRenderer hat = AddPart("Hat", 1, _bone);
        AddPart("Body", 2, NamedLike("Bone"), new(0, 0), new(1, 1), new(0, 1));
        AddPart("Tail", 3, NamedLike("Nowhere"));
        AddPart("Head", 4, NamedLike("Last"), new(0, 0), new(1, 1), new(0, 1));
        Mesh? hatMesh = hat.Mesh;

        Assert.True(CombineMesher.CombineSkinnedMeshRenderer(_root, [hat]));

        SkinnedMeshRenderer whole = _root.GetComponent<SkinnedMeshRenderer>()!;
        Assert.Equal([whole, hat], _root.SceneObject.GetComponentsInChildren<SkinnedMeshRenderer>());
        Assert.Same(hatMesh, hat.Mesh);
        Assert.Equal([_bone, null, last], whole.Bones); // the others keep their numbers
        Assert.Equal(128, whole.Texture!.Width);
        Assert.Equal([new(0, 0), new(0.5f, 0.5f), new(0, 0.5f)], whole.Mesh!.Uvs[..3]);
        Assert.Equal([new(0, 0.5f), new(0.5f, 1), new(0, 1)], whole.Mesh.Uvs[6..]);

        // A whole can be a part again.
        AddPart("Cloak", 5, _bone);
        Assert.True(CombineMesher.CombineSkinnedMeshRenderer(_root, [hat]));
        Assert.Same(whole, _root.GetComponent<SkinnedMeshRenderer>());
        Assert.Equal([_bone, null, last, _bone], whole.Bones);
        Assert.Equal(12, whole.Mesh.Uvs.Count);
    }
}
