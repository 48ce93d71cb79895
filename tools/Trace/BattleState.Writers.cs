using System.Linq.Expressions;
using System.Reflection;
using System.Text.RegularExpressions;
using CSCommon.Common;
using CSCommon.Gamepad;
using CSCommon.GroupAdapter.Data;
using CSCommon.Map;
using CSCommon.Role.Data;
using CSCommon.Motion;
using CSCommon.TroopsAI;
using MVC.Patterns;
using CSCommon.Utilities;
using Ombrel.Kernal;
using Utilities;

namespace Ombrel.Trace;

// What is told of an object: a writer for each type, compiled once.
public sealed partial class BattleState
{
    private const BindingFlags OwnFields =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>Modules, tables and pools, and what only follows from the units' places.</summary>
    private static readonly Type[] Skipped =
    [
        typeof(Proxy), typeof(GameFacade), typeof(Delegate), typeof(string), typeof(MapManager), typeof(GamepadManager), typeof(TroopsAIFactor), typeof(DesignTable<>), typeof(GroupedTable<>),
        typeof(ListPool<>), typeof(SlotMap<,>), typeof(GridData), typeof(GridManager), typeof(QuadTree<>), typeof(QuadTreeNode<>), typeof(ModelData),
        typeof(MotionProxy.MotionParams), typeof(MotionHandler), typeof(CollisionHandler),
    ];

    /// <summary>Records that wait for their next use, what serves within one call, and rows of tables.</summary>
    [GeneratedRegex("pool|cache|spare|unused|^free(?!ze)|^tmp|^temp|^isRemove$|buffer|quer|factory|config|dungeonId|stageId|handedOut", RegexOptions.IgnoreCase)]
    private static partial Regex Scratch { get; }

    /// <summary>
    /// Who sits at this client, how he stands with the game server, and what is counted for him alone: the battle must not depend
    /// on any of it.
    /// </summary>
    [GeneratedRegex("^(isMine|isObserved|uin|ownUin|isOnline|answering|unanswered|myRole|myTroop|controlTroop|observedTroop|pickupSoldiers|statistics)$", RegexOptions.IgnoreCase)]
    private static partial Regex OwnView { get; }

    private static Action<BattleState, object> WriterOf(Type type)
    {
        if (Writers.TryGetValue(type, out Action<BattleState, object>? writer))
            return writer;
        ParameterExpression state = Expression.Parameter(typeof(BattleState));
        ParameterExpression item = Expression.Parameter(typeof(object));
        ParameterExpression self = Expression.Variable(type);
        List<Expression> steps = [Expression.Assign(self, Expression.Convert(item, type))];
        if (!IsOurs(type))
            AddStep(steps, state, self, "");
        for (Type? level = type; level != null && IsOurs(level) && level != typeof(Proxy); level = level.BaseType)
        {
            foreach (FieldInfo field in level.GetFields(OwnFields))
            {
                Expression value = Expression.Field(self, field);
                // A number that never changes came from a table.
                if (!field.IsInitOnly || NumberOf(value) == null)
                    AddStep(steps, state, value, NameOf(field));
            }
        }
        steps.Add(Expression.Empty());
        writer = Expression.Lambda<Action<BattleState, object>>(Expression.Block([self], steps), state, item).Compile();
        Writers.Add(type, writer);
        return writer;
    }

    private static void AddStep(List<Expression> steps, Expression state, Expression value, string name)
    {
        Type type = value.Type;
        void Call(string method, params Type[] types) =>
            steps.Add(Expression.Call(state, method, types, Expression.Constant(name), NumberOf(value) ?? value));

        if (Scratch.IsMatch(name) || OwnView.IsMatch(name) || IsSkipped(type))
            return;
        if (NumberOf(value) != null)
            Call(nameof(Number));
        else if (type == typeof(Properties))
            Call(nameof(Attributes));
        else if (ItemOf(type) is { IsGenericType: true } pair && pair.GetGenericTypeDefinition() == typeof(KeyValuePair<,>))
            Call(nameof(Pairs), pair.GetGenericArguments());
        else if (ItemOf(type) is { } item)
            Call(nameof(Items), item);
        else if (IsOurs(type) && type.IsValueType)
            Array.ForEach(type.GetFields(OwnFields), field => AddStep(steps, state, Expression.Field(value, field), $"{name}.{NameOf(field)}"));
        else if (IsOurs(type))
            Call(nameof(Field));
    }

    /// <summary>A value as a number, a unit or a group by its id; none for what has parts.</summary>
    private static Expression? NumberOf(Expression value)
    {
        Type type = value.Type;
        if (type == typeof(fix))
            return Expression.Field(value, nameof(fix.RawValue));
        if (type == typeof(bool))
            return Expression.Condition(value, Expression.Constant(1L), Expression.Constant(0L));
        if (type == typeof(float))
            return Expression.Convert(Expression.Call(typeof(BitConverter), nameof(BitConverter.SingleToInt32Bits), [], value), typeof(long));
        if (type.IsPrimitive || type.IsEnum)
            return Expression.Convert(value, typeof(long));
        if (typeof(RoleData).IsAssignableFrom(type) || typeof(GroupData).IsAssignableFrom(type))
        {
            return Expression.Condition(
                Expression.Equal(value, Expression.Constant(null)), Expression.Constant(0L),
                Expression.Convert(Expression.Property(value, nameof(RoleData.Id)), typeof(long)));
        }
        return null;
    }

    private static Type? ItemOf(Type type) => type.GetInterfaces().Append(type)
        .FirstOrDefault(known => known.IsGenericType && known.GetGenericTypeDefinition() == typeof(IEnumerable<>))?.GetGenericArguments()[0] is { } item
        && !IsSkipped(item) && (IsOurs(item) || item.IsPrimitive || item.IsGenericType) ? item : null;

    private static bool IsSkipped(Type type) => Skipped.Any(skipped =>
        skipped.IsAssignableFrom(type) || (type.IsGenericType && type.GetGenericTypeDefinition() == skipped));

    private static bool IsOurs(Type type) => type.Assembly == typeof(GameFacade).Assembly || type.Assembly == typeof(fix).Assembly;

    private static string NameOf(FieldInfo field) =>
        field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name.TrimStart('_');

    /// <summary>Reads a collection's items, if they are values.</summary>
    private static class Values<T>
    {
        public static readonly Func<T, long>? Read = Compile();

        private static Func<T, long>? Compile()
        {
            ParameterExpression item = Expression.Parameter(typeof(T));
            return NumberOf(item) is { } number ? Expression.Lambda<Func<T, long>>(number, item).Compile() : null;
        }
    }
}
