using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Skill;

public sealed class SkillMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(SkillMediator), layers);
