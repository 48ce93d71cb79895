-- Runs first in every runtime. A host function can't raise an error across its own frames: it answers FAILED and a text,
-- and the error is raised here, at the line of the script that called it.
local FAILED, find, get, set, item, length, pairs_of, next_pair, text, create, log, release = ...

local function check(first, ...)
  if first == FAILED then error((...), 2) end
  return first, ...
end

local function guard(host_function)
  return function(...) return check(host_function(...)) end
end

get, set, item, length, text, create = guard(get), guard(set), guard(item), guard(length), guard(text), guard(create)
find, pairs_of, next_pair = guard(find), guard(pairs_of), guard(next_pair)

-- By name: a function, or the number by which the host reads a field or property, or false. An enumeration says its name:
-- what it lacks would silently reach the host as its first value. It is no error, for an older program may not know it yet.
local function members_of(host_type, enumeration)
  return setmetatable({}, {__index = function(members, name)
    local member = find(host_type, name)
    members[name] = member
    if not member and enumeration then log(debug.traceback(("there is no %s %s"):format(enumeration, name), 3)) end
    return member
  end})
end

-- The metatable for all objects of a type.
local function describe(host_type)
  local members = members_of(host_type)
  return {
    __metatable = false,
    __gc = release,
    __index = function(object, key)
      local member = type(key) == "string" and members[key]
      if not member then return item(object, key) end
      if math.type(member) then return get(member, object) end
      return member
    end,
    __newindex = function(object, key, value) return set(host_type, key, value, object) end,
    __len = function(object) return length(object) end,
    __pairs = function(object) return next_pair, pairs_of(object) end,
    __tostring = function(object) return text(object) end,
  }
end

-- A class, for its own functions and values; called, it makes an object.
local function class(host_type, enumeration)
  local members = members_of(host_type, enumeration)
  return setmetatable({}, {
    __index = function(_, name)
      local member = members[name]
      if math.type(member) then return get(member) end
      return member or nil
    end,
    __newindex = function(_, name, value) return set(host_type, name, value) end,
    __call = function(_, ...) return create(host_type, ...) end,
  })
end

-- A table of functions in which some names are read without a call.
local function with_getters(getters)
  return setmetatable({}, {__index = function(_, name)
    local getter = getters[name]
    return getter and getter()
  end})
end

-- Finds the modules that the host loads.
local function add_loader(load_module)
  table.insert(package.searchers, 2, function(name)
    local code, path = load_module(name)
    if not code then return "\n\tno script " .. path end
    local chunk, problem = load(code, "@" .. path, "t")
    if not chunk then error(problem, 0) end
    return chunk, path
  end)
end

-- As scripts see it, also where a metatable brings it.
local function read(owner, name) return owner[name] end

-- What the log says of an error, which may be any value. One that a script has caught and raised again may bring its place.
local function explain(problem)
  local text = tostring(problem)
  return string.find(text, "\nstack traceback:", 1, true) and text or debug.traceback(text, 2)
end

function print(...)
  local words = table.pack(...)
  for i = 1, words.n do words[i] = tostring(words[i]) end
  log(table.concat(words, "\t"))
end

Host = {}

return guard, describe, class, with_getters, add_loader, explain, read, setmetatable({}, {__mode = "v"})
